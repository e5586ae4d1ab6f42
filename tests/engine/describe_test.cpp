#include "engine/describe.h"

#include <gtest/gtest.h>

namespace Engine {

enum class Season { Spring = 3, Summer = 1 };
DESCRIBE_ENUM(Season, Spring, Summer)
// clang-format off
DEFINE_ENUM(Bird, None,Robin , Wren)
// clang-format on

TEST(Describe, FindsNamesAndValues) {
  EXPECT_EQ(NameOf(Season::Summer), "Summer");
  EXPECT_EQ(NameOf(static_cast<Season>(7)), "");
  EXPECT_EQ(ValueOf<Season>("Spring"), Season::Spring);
  EXPECT_EQ(ValueOf<Season>("spring"), std::nullopt);
  EXPECT_EQ(kValues<Season>.front().name, "Spring") << "the values should have the order of the description";
}

/// Spaces in the definition of an enumeration don't change the names of its values. Stored files contain
/// these names.
TEST(Describe, SpacingDoesNotAffectNames) {
  EXPECT_EQ(NameOf(Bird::None), "None");
  EXPECT_EQ(NameOf(Bird::Robin), "Robin");
  EXPECT_EQ(NameOf(Bird::Wren), "Wren");
}

}  // namespace Engine
