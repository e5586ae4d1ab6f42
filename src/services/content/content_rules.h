#pragma once
#include <string>
#include <vector>

namespace Viza {

class TitleData;
struct ServiceTables;
class ContentFiles;

/// What is wrong in the content though each file can be read: prices and goals of nothing, and what only
/// fails together. A line for each, with the file, the place and what was expected there. `built` holds the
/// waves and pictures that belong to it; null when there are none.
std::vector<std::string> FindMistakes(const TitleData& title, const ServiceTables& tables,
                                      const ContentFiles* built);

}  // namespace Viza
