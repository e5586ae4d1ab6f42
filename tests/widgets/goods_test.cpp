#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "fixtures/one_scene.h"
#include "popups/progression/chest_info_popup.h"
#include "popups/ranking/reward_info_popup.h"
#include "rules/rewards/reward_type.h"
#include "widgets/goods/shop_element_chest.h"
#include "widgets/goods/shop_element_ticket.h"

namespace Viza {
namespace {

class Goods : public OneScene {
 protected:
  template <class T>
  T& Make(std::string_view name) {
    return *Instantiate(name, Scene().Object().Find("Canvas")).Get<T>();
  }
  /// Returns the names of all visible pictures, and all visible texts.
  static std::string VisibleContents(const Component& thing) {
    std::string seen;
    std::vector<Graphic*> graphics;
    thing.Object().CollectHereAndBelow(graphics, false);
    for (const Graphic* graphic : graphics) {
      if (const auto* image = dynamic_cast<const Image*>(graphic); image && image->sprite)
        seen += image->sprite.Name() + " ";
      if (const auto* label = dynamic_cast<const Label*>(graphic))
        seen += label->text.GetDisplayedText() + " ";
    }
    return seen;
  }
};

TEST_F(Goods, ShowTheirPicturesAndAmounts) {
  auto& ticket = Make<ShopElementTicket>("goods/Ticket");
  ticket.SetTicket(RewardType::PlatinumTicket, 10);
  EXPECT_EQ(VisibleContents(ticket), "currency/platinum_ticket x10 ");
  ticket.SetTicket(RewardType::Coin, 3);
  EXPECT_EQ(VisibleContents(ticket), "currency/platinum_ticket x10 ")
      << "coins aren't a ticket, so nothing should change";

  auto& chest = Make<ShopElementChest>("goods/ChestThing");
  chest.SetChest("gold", 2);
  EXPECT_EQ(VisibleContents(chest), "pool/shop_chest_gold_main pool/shop_chest_gold_lid x2 ");
  chest.SetChestAsCustomImage("", "pool/rank_chest_2", 1);
  EXPECT_EQ(VisibleContents(chest), "pool/rank_chest_2 x1 ") << "the picture already contains the lid";
}

TEST_F(Goods, AreCombinedInTheChestOfTheirRank) {
  auto& rank = Scene().OpenPopup<RewardInfoPopup>([](RewardInfoPopup& popup) {
    popup.SetPopup("", {{.type = RewardType::Coin, .amount = 700}, {.type = RewardType::Coin, .amount = 70}},
                   2, "pool/rank_chest_2");
  });
  rank.OnChestClicked();
  const auto* chest = dynamic_cast<const ChestInfoPopup*>(Scene().GetCurrentPopup());
  ASSERT_TRUE(chest);
  EXPECT_NE(VisibleContents(*chest).find("pool/rank_chest_2"), std::string::npos);
  EXPECT_NE(VisibleContents(*chest).find("x 770"), std::string::npos);
}

}  // namespace
}  // namespace Viza
