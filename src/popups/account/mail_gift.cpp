/*
 * Fills one gift slot of a letter and keeps a copy of the reward, which OnClicked needs later to
 * show the details.
 */
#include "popups/account/mail_gift.h"

#include "engine/format.h"
#include "popups/account/mail_display.h"
#include "popups/rewards/reward_info.h"
#include "rules/rewards/reward_type_helper.h"
#include "widgets/rewards/ui_reward_frame.h"

namespace Viza {

REGISTER_COMPONENT(MailGift);

void MailGift::Show(const Mail& mail, const MailReward& reward) {
  m_reward = reward;
  rewardFrame->Show(reward);
  icon->sprite = MailDisplay::RewardPicture(mail, reward);
  // Currencies show a bare amount and other rewards a count, so 3 becomes "3" or "×3".
  const bool isCounted = !RewardTypeHelper::IsCurrencyType(reward.type);
  amountText->text = Format(isCounted ? "×{0:N0}" : "{0:N0}", reward.amount);
  limitedObject->SetActive(reward.limitedId > 0);
}

void MailGift::OnClicked() { ShowRewardInfo(Object(), m_reward); }

}  // namespace Viza
