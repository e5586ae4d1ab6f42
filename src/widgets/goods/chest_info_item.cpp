/*
 * Turns one entry of a chest into a row of texts, colours and pictures. A chance of 100 or more
 * counts as certain, which shortens the amount and hides the chance. The difference flags affect
 * only the colours and the highlighted background.
 */
#include "widgets/goods/chest_info_item.h"

#include "core/images/picture_colours.h"
#include "core/images/picture_names.h"
#include "engine/format.h"
#include "rules/color_helper.h"
#include "texts/rarity_texts.h"
#include "texts/towers.h"

namespace Viza {

REGISTER_COMPONENT(ChestInfoItem);

void ChestInfoItem::SetItem(ChestContent content) {
  constexpr Colour kChangedColour = ColorHelper::UpgradeColor;
  const bool isCertain = content.chance >= 100;
  labelText->text = content.isKing ? Texts::kingTowerText() : Texts::GetRarityTowerShort(content.rarity);
  // An amount of 2 reads "x 2" if it is certain, otherwise "x 0 ~ 2", because the chest may then
  // contain none.
  amountText->text = Format(isCertain ? "x {0:N0}" : "x 0<color=#00FF00> ~ {0:N0}</color>", content.amount);
  chanceText->Object().SetActive(!isCertain);
  chanceText->text = Format("{0}%", content.chance);
  guaranteedButton->SetActive(content.onInfo != nullptr);
  upgradeBg->SetActive(content.isAdded || content.isAmountChanged || content.isChanceChanged);

  const Colour plain =
      content.isKing ? ColorHelper::GetKingRarityColor(content.rarity) : ColourOf(content.rarity);
  labelText->colour = content.isAdded ? kChangedColour : plain;
  amountText->colour = content.isAmountChanged ? kChangedColour : kWhite;
  chanceText->colour = kChangedColour;
  // Rarity::None uses the frame of Common.
  icon->sprite =
      PictureNames::InFolder("frame", content.rarity == Rarity::None ? Rarity::Common : content.rarity);
  sign->sprite = content.isKing ? "currency/crown" : "sign/question";
  // This must come after the button's visibility is set above, because moving the function out
  // leaves content.onInfo unspecified.
  m_onInfo = std::move(content.onInfo);
}

void ChestInfoItem::Preview() {
  SetItem({.rarity = Rarity::Legend, .amount = 2, .chance = 12.5f, .onInfo = [] {}, .isAmountChanged = true});
}

}  // namespace Viza
