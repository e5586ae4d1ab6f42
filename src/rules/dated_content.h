#pragma once
#include <string>
#include <string_view>

namespace Viza {

struct Dungeon;
struct Season;

/// Authored content with dates repeats for ever: when an entry has run out, the service of the title data
/// serves its successor instead, with the next number and later dates. Times are Unix seconds.
namespace DatedContent {

/// The season that runs at the time.
void Renew(Season& season, int now);

/// The weekly and clan dungeons that follow on each other around the time. A finished one stays for a week,
/// since players still claim its rewards.
void Renew(Dungeon& dungeon, int now);

/// The authored dungeon whose waves a weekly or clan dungeon plays.
std::string TemplateOf(const Dungeon& authored, std::string_view dungeonId);

}  // namespace DatedContent
}  // namespace Viza
