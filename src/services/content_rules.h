#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Viza {

class TitleData;
struct DungeonWaveInfo;
struct ServiceTables;

/// The waves of a dungeon; nothing when it has none.
using WavesOf = std::function<std::optional<DungeonWaveInfo>(std::string_view dungeonId)>;

/// What is wrong in the content though each file can be read: prices and goals of nothing, and what only
/// fails together. A line for each, with the file, the place and what was expected there.
std::vector<std::string> FindMistakes(const TitleData& title, const ServiceTables& tables,
                                      const WavesOf& wavesOf);

}  // namespace Viza
