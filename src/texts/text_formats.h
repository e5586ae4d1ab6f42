#pragma once
#include <cstdint>
#include <string>
#include <string_view>

/// Formats numbers and texts for labels. The results are the same in every language.
namespace Viza::Texts {

std::string GetSizeTagged(std::string_view text, float scale);
/// Adds thousands separators. With `richText`, tags make the commas smaller.
std::string GetCommonInt(std::int32_t value, bool richText = false);
std::string ToRoman(std::int32_t number);
/// Splits an identifier into words: "QueensLegacy" becomes "Queens Legacy".
std::string SplitCamelCase(std::string_view name);
/// Joins the lines, with spaces where the language has them.
std::string RemoveLineFeed(std::string_view text);

}  // namespace Viza::Texts
