#include "rules/random_number_gen.h"

#include <limits>

#include "fixtures/one_world.h"

namespace Viza {

class RandomNumberGenTest : public OneWorld {
 protected:
  static std::vector<int> GenerateTenNumbers(int seed) {
    RandomNumberGen::Refresh(seed);
    std::vector<int> draws(10);
    for (int& draw : draws) draw = RandomNumberGen::Next(100);
    return draws;
  }
};

TEST_F(RandomNumberGenTest, ASeedRepeatsTheSameNumbers) {
  EXPECT_EQ(GenerateTenNumbers(0), (std::vector{72, 81, 76, 55, 20, 55, 90, 44, 97, 27}));
  EXPECT_EQ(GenerateTenNumbers(-1234), GenerateTenNumbers(1234));
  EXPECT_EQ(GenerateTenNumbers(std::numeric_limits<int>::min()),
            GenerateTenNumbers(std::numeric_limits<int>::max()));
}

TEST_F(RandomNumberGenTest, UsesOneRandomNumberPerDraw) {
  RandomNumberGen::Refresh(0);
  EXPECT_EQ(RandomNumberGen::Pick(std::vector<int>(), 7), 7);  // uses no random number
  EXPECT_EQ(RandomNumberGen::Next(5, 5), 5);
  EXPECT_EQ(RandomNumberGen::Next(0), 0);
  EXPECT_EQ(RandomNumberGen::Pick(std::vector{1, 2, 3, 4}), 4);  // uses the random number 0.768
  EXPECT_EQ(RandomNumberGen::Next(-10, 10), 1);                  // uses the random number 0.558
}

TEST_F(RandomNumberGenTest, SpansTheWholeRangeOfNumbers) {
  using Limits = std::numeric_limits<int>;
  RandomNumberGen::Refresh(1);
  int below = 0;
  for (int i = 0; i < 1000; ++i) below += RandomNumberGen::Next(Limits::min(), Limits::max()) < 0;
  EXPECT_NEAR(below, 500, 100);
  EXPECT_THROW(RandomNumberGen::Next(-1), std::invalid_argument);
  EXPECT_THROW(RandomNumberGen::Next(2, 1), std::invalid_argument);
}

}  // namespace Viza
