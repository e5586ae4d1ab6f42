#include "popups/progression/chest_unboxing_popup.h"

#include "widgets/cards/result_card.h"
#include "widgets/pictures/viza_pool.h"
#include "worlds/in_the_lobby.h"

namespace Viza {
namespace {

using Chests = InTheLobby;

TEST_F(Chests, ShowEverythingThatLayInThem) {
  AddedResult added{.coin = 100};
  for (const VizaType type : VizaPool::GetCollectibleTypes()) added.towers.push_back({type, 2});
  auto& popup = Spotlight::sceneCommand()->OpenPopup<ChestUnboxingPopup>(
      [&](ChestUnboxingPopup& shown) { shown.SetContent(ChestType::Gold, added); });
  Wait(8);
  std::vector<ResultCard*> cards;
  popup.Object().GetAllBelow(cards);
  EXPECT_EQ(cards.size(), added.towers.size() + 1);
}

}  // namespace
}  // namespace Viza
