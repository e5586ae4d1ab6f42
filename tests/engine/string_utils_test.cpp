/*
 * Pins text hashes to fixed numbers. A NUL ends the text, so whatever follows it doesn't change
 * the hash.
 */
#include "engine/string_utils.h"

#include <gtest/gtest.h>

namespace Engine {
namespace {

TEST(StringUtils, HashesOfTextsHaveFixedValues) {
  const std::pair<std::string_view, std::int32_t> cases[] = {
      {"", 371'857'150}, {"abc", 1'099'313'834}, {{"abc\0d", 5}, 1'099'313'834}};
  for (const auto& [text, hash] : cases) EXPECT_EQ(HashOf(text), hash) << text;
}

}  // namespace
}  // namespace Engine
