#pragma once
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Viza {

class TitleData;
struct ServiceTables;

/// The text of a dungeon's wave file; nothing when it has none.
using WaveFileOf = std::function<std::optional<std::string>(std::string_view dungeonId)>;

/// What is wrong in the content though each file can be read: prices and goals of nothing, and what only
/// fails together. A line for each, with the file, the place and what was expected there.
std::vector<std::string> FindMistakes(const TitleData& title, const ServiceTables& tables,
                                      const WaveFileOf& waveFileOf);

}  // namespace Viza
