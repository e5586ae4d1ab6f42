#include "popups/rewards/reward_element.h"

#include <set>

#include "fixtures/one_scene.h"
#include "rules/rewards/chest_types.h"
#include "rules/title_data.h"

namespace Viza {
namespace {

using RewardElements = OneScene;

/// Season chests that the player didn't claim arrive by mail. Each kind must be shown under its own name.
TEST_F(RewardElements, EachSeasonChestHasItsOwnName) {
  auto& element =
      *Instantiate("rewards/ChestElement", Scene().Object().Find("Canvas")).Get<RewardElementChest>();
  std::set<std::string> names;
  int chests = 0;
  for (const auto& [type, name] : kValues<ChestType>) {
    if (type < ChestType::SeasonCommon) continue;
    element.SetItem(name, 1);
    names.insert(element.Object().GetHereOrBelow<Label>()->text.GetDisplayedText());
    ++chests;
  }
  EXPECT_EQ(names.size(), chests);

  TitleData::instance().Deserialize(
      {{"garage",
        R"({"chestItems": [{"id": "spring", "titles": [{"language": "English", "value": "Spring"}]}]})"}});
  element.SetItem("spring", 1);
  EXPECT_EQ(element.Object().GetHereOrBelow<Label>()->text.GetDisplayedText(), "Spring")
      << "expected the title from the content";
}

}  // namespace
}  // namespace Viza
