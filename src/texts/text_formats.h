#pragma once
#include <cstdint>
#include <string>
#include <string_view>

/// Numbers, tags and names as labels show them, in every language alike.
namespace Viza::Texts {

std::string GetSizeTagged(std::string_view text, float scale);
/// With thousands; rich text makes their commas smaller.
std::string GetCommonInt(std::int32_t value, bool richText = false);
std::string ToRoman(std::int32_t number);
/// A name of the code as words: "Queens Legacy".
std::string SplitCamelCase(std::string_view name);
std::string RemoveLineFeed(std::string_view text);

}  // namespace Viza::Texts
