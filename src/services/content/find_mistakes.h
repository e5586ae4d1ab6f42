#pragma once
#include <string>
#include <vector>

namespace Viza {

class TitleData;
struct ServiceTables;
class ContentFiles;

/// Finds mistakes in the content, such as a price of 0, a goal out of reach, or files that don't fit
/// together. Returns a line for each mistake, with the file, the place and what was expected there.
/// `generatedContent` provides the waves and pictures that the build has generated; null if there are none.
std::vector<std::string> FindMistakes(const TitleData& title, const ServiceTables& tables,
                                      const ContentFiles* generatedContent);

}  // namespace Viza
