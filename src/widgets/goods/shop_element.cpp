/*
 * Shows a picture with either an amount, for rewards such as coins, or a count such as "x3", for
 * derived classes. SetReward also stores the type, which OnClicked later uses to choose the
 * tooltip.
 */
#include "widgets/goods/shop_element.h"

#include "core/objects/engine_extensions.h"
#include "core/sound/play_sound.h"
#include "engine/format.h"
#include "texts/reward_type_extensions.h"
#include "texts/text_formats.h"
#include "widgets/common_tooltip.h"
#include "widgets/rewards/reward_display.h"

namespace Viza {

REGISTER_COMPONENT(ShopElement);

void ShopElement::SetReward(RewardType type, int value) {
  m_rewardType = type;
  mainImage->sprite = RewardDisplay::PictureName(type);
  SetAmount(value);
}

void ShopElement::SetAmount(int value, bool hideIcon) {
  amount->text = Texts::GetCommonInt(value, amount->rich);
  mainImage->Object().SetActive(!hideIcon);
}

void ShopElement::SetCount(int count, bool noAmountBack) {
  amount->text = Format("x{0}", count);
  // The background appears only from a count of 2. A count of 1 still sets the text to "x1".
  EngineExtensions::SetActiveSafetly(amountBack, !noAmountBack && count > 1);
}

void ShopElement::OnClicked() {
  // This check comes before the sound, so that a tap on an item without a tooltip stays silent.
  if (!RewardTypeExtensions::OpenableTooltip(m_rewardType)) return;
  PlaySound("Button");
  CommonTooltip::instance()->ShowTailDown(mainImage->Object(),
                                          SimpleCommonTooltipArgs::Create(m_rewardType, 0));
}

}  // namespace Viza
