#include "engine/ordered_map.h"

#include <gtest/gtest.h>

namespace Engine {

TEST(OrderedMap, KeepsTheOrderOfInsertionThroughChanges) {
  OrderedMap<int, char> map{{5, 'a'}, {1, 'b'}, {3, 'c'}, {5, 'd'}};
  map[4] = 'e';
  map.Erase(1);
  map.Erase(1);
  map[1] = 'f';
  EXPECT_EQ(map, (OrderedMap<int, char>{{5, 'd'}, {3, 'c'}, {4, 'e'}, {1, 'f'}}));
  EXPECT_EQ(*map.Find(4), 'e');
  EXPECT_EQ(map.Find(9), nullptr);
  EXPECT_EQ(map.Size(), 4u);
}

}  // namespace Engine
