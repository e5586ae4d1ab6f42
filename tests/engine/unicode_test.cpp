/*
 * Checks that decoding UTF-8 copes with broken input, and that any text can be turned into a
 * single line without invisible characters.
 */
#include "engine/unicode.h"

#include <gtest/gtest.h>

namespace Engine {

TEST(Unicode, DecodingReplacesInvalidBytes) {
  EXPECT_EQ(DecodeUtf8("a\xC3\xA4\xE2\x82\xAC\xF0\x9F\x98\x80"), U"aä€😀");
  EXPECT_EQ(DecodeUtf8("\xC3"), U"\uFFFD");
  // A broken sequence gives one replacement, not one per byte: two bytes for the overlong zero,
  // three for the surrogate.
  EXPECT_EQ(DecodeUtf8("\xC0\x80x\xED\xA0\x80"), U"\uFFFDx\uFFFD");
  EXPECT_EQ(DecodeUtf8("\xFFz"), U"\uFFFDz");
}

TEST(Unicode, VisibleLinesContainNothingInvisible) {
  using namespace std::string_view_literals;
  // Each invisible character becomes one space. The first text needs the sv suffix, or it would
  // end at its zero character.
  const std::pair<std::string_view, std::string_view> cases[] = {
      {"Ada\nThe disk is full\r\0.\t."sv, "Ada The disk is full  . ."},
      {"\x1B[2J\x7F", " [2J "},
      {"\u0085\u009B2J", "  2J"},
      {"a\u2028b\u2029c", "a b c"},
      {"\u202Erevo\u202C \u2066x\u2069\u200F\u061C", " revo   x   "},
      {"\uFDD0\uFFFE\uFFFF\U0001FFFF\U0010FFFF", "     "},
      {"a\U000E0062c", "a c"},  // a tag character
      {"\xFF.\xC2", "\uFFFD.\uFFFD"},
      {"Élodie Ñandú Übergröße Ёлка 제우스 ゼウス 宙斯 😀",
       "Élodie Ñandú Übergröße Ёлка 제우스 ゼウス 宙斯 😀"}};
  for (const auto& [text, line] : cases) EXPECT_EQ(ToVisibleLine(text), line);
}

}  // namespace Engine
