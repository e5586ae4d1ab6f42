#include "engine/describe.h"

#include <gtest/gtest.h>

namespace Engine {

enum class Season { Spring = 3, Summer = 1 };
DESCRIBE_ENUM(Season, Spring, Summer)

TEST(Describe, NamesAndValuesOfAnEnumeration) {
  EXPECT_EQ(NameOf(Season::Summer), "Summer");
  EXPECT_EQ(NameOf(static_cast<Season>(7)), "");
  EXPECT_EQ(ValueOf<Season>("Spring"), Season::Spring);
  EXPECT_EQ(ValueOf<Season>("spring"), std::nullopt);
  EXPECT_EQ(kValues<Season>.front().name, "Spring") << "in the order of the description";
}

}  // namespace Engine
