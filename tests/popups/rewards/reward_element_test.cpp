#include "popups/rewards/reward_element.h"

#include <set>

#include "rules/rewards/chest_types.h"
#include "worlds/one_scene.h"

namespace Viza {
namespace {

/// A letter brings what was left on the season's track.
TEST_F(OneScene, EachChestOfTheSeasonHasItsNameInALetter) {
  auto& element =
      *Instantiate("rewards/ChestElement", Scene().Object().Find("Canvas")).Get<RewardElementChest>();
  std::set<std::string> names;
  int chests = 0;
  for (const auto& [type, name] : kValues<ChestType>) {
    if (type < ChestType::SeasonCommon) continue;
    element.SetItem(name, 1);
    names.insert(element.Object().GetBelow<Label>()->text.Shown());
    ++chests;
  }
  EXPECT_EQ(names.size(), chests);
}

}  // namespace
}  // namespace Viza
