/*
 * Presents a chest and runs the stored callback after an advertisement. SetPopup fills in the
 * title, the chest, its coins and the content list. OnEarnButtonPressed only starts the
 * advertisement, and what happens afterwards is up to the callback.
 */
#include "popups/shop/support_popup.h"

#include "core/content/example_content.h"
#include "core/platform/watch_advertisement.h"
#include "engine/format.h"
#include "popups/progression/chest_content_list.h"
#include "popups/progression/possible_towers_bubble.h"
#include "rules/constants/placements.h"
#include "rules/ranks/trophy_rule.h"
#include "rules/title_data.h"
#include "texts/enum_texts.h"
#include "widgets/goods/shop_element_chest.h"

namespace Viza {

REGISTER_COMPONENT(SupportPopup);

void SupportPopup::SetPopup(const Chest& chest, std::function<void()> onBuy) {
  m_onAdvertisementWatched = std::move(onBuy);
  titleText->text = Texts::GetChestName(chest.id);
  chestElement->SetChest(chest.id, 1);
  chestElement->Play();
  coinObject->SetActive(chest.coin > 0);
  coinAmountText->text = Format("x {0:N0}", chest.coin);
  // The bubble may still be open from a chest shown earlier, and it would then describe the wrong
  // towers.
  possibleTowersBubble->Hide();
  chestInfoItems->Show(chest, *possibleTowersBubble);
}

Vec2 SupportPopup::EffectPosition() const { return earnButton->WorldPosition(); }

void SupportPopup::OnEarnButtonPressed() {
  WatchAdvertisement(Constants::SupportAfterBattlePlacementKey, AdvertisementEventNames::Of("ad_support"),
                     [self = Ref<SupportPopup>(this)] {
                       // By the time the advertisement ends, the popup may have been closed or
                       // destroyed. The Ref is tested first, as the other two checks read the
                       // popup.
                       if (self && self->IsOpen() && self->m_onAdvertisementWatched)
                         self->m_onAdvertisementWatched();
                     });
}

void SupportPopup::Preview() {
  LoadExampleContent();
  SetPopup(*TrophyRule::GetChest(TitleData::instance().garage(), ChestType::Support, 900, 0), {});
}

}  // namespace Viza
