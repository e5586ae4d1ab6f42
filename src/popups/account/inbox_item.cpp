/*
 * Displays one letter as unread, read or deleted. SetItem stores the mail and fills in everything
 * but the message, which SetExpanded sets when the letter opens. Both end with ShowState, which
 * works out the backgrounds and claim buttons from the stored type, the mail type and the expanded
 * panel. Whether that panel is active is the only record of the letter being expanded.
 */
#include "popups/account/inbox_item.h"

#include "player/player_data.h"
#include "popups/account/mail_display.h"
#include "popups/account/mail_gift.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/viza_type.h"
#include "texts/common.h"
#include "texts/lobby.h"
#include "texts/ranking.h"
#include "texts/text_formats.h"
#include "texts/time_texts.h"

namespace Viza {

REGISTER_COMPONENT(InboxItem);

void InboxItem::SetItem(InboxItemType type, const Mail& mail) {
  m_type = type;
  m_mail = mail;
  title->text =
      Texts::RemoveLineFeed(MailDisplay::GetLocalizedText(mail.title, PlayerData::instance().Language()));
  icon->sprite = MailDisplay::Icon(mail);
  rewardsHolder->SetActive(!mail.rewards.empty());
  // The slots in `gifts` are reused for each mail. With two rewards, slots 0 and 1 are filled and
  // the others hidden. Rewards beyond the last slot aren't shown.
  for (std::size_t i = 0; i < gifts.size(); ++i) {
    gifts[i]->Object().SetActive(i < mail.rewards.size());
    if (i < mail.rewards.size()) gifts[i]->Show(mail, mail.rewards[i]);
  }
  // Other types keep their expansion, so an update doesn't close a letter that is being read. This
  // must precede ShowState, which reads the panel's state.
  if (type == InboxItemType::Deleted) expandedPanel->SetActive(false);
  UpdateTimeLeft();
  ShowState();
}

void InboxItem::SetExpanded(bool expanded) {
  expandedPanel->SetActive(expanded && m_type != InboxItemType::Deleted);
  // Asks the panel rather than `expanded`, because a deleted letter stays collapsed even if
  // `expanded` is true.
  message->text =
      IsExpanded() ? MailDisplay::GetLocalizedText(m_mail.message, PlayerData::instance().Language()) : "";
  ShowState();
}

void InboxItem::ShowState() {
  unreadBack->SetActive(m_type == InboxItemType::Unread);
  readBack->SetActive(m_type == InboxItemType::Read);
  deletedBack->SetActive(m_type == InboxItemType::Deleted);
  expiredAt->Object().SetActive(m_type != InboxItemType::Deleted);
  const bool hasGifts = m_mail.type == MailType::Reward;
  // The mail type decides here, not the list of rewards. Reward mail can be claimed while it is
  // unread, and counts as claimed once it is read.
  const bool canClaim = hasGifts && m_type == InboxItemType::Unread;
  const bool isClaimed = hasGifts && m_type == InboxItemType::Read;
  shortClaimButton->SetActive(canClaim && !IsExpanded());
  expandClaimButton->SetActive(canClaim);
  shortAlreadyClaimedImage->SetActive(isClaimed && !IsExpanded());
  expandAlreadyClaimedImage->SetActive(isClaimed);
}

Vec2 InboxItem::ClaimButtonPosition() const {
  return (IsExpanded() ? expandClaimButton : shortClaimButton)->WorldPosition();
}

// The mailbox also calls this on its timer, so the remaining time goes down without another
// SetItem.
void InboxItem::UpdateTimeLeft() {
  expiredAt->text = std::string(Texts::timeLeftText()) + " " +
                    TimeHelper::ToString(TimeHelper::LeftTicks(m_mail.expiredAt));
}

void InboxItem::Preview() {
  Mail mail{.type = MailType::Reward,
            .rewards = {{.type = RewardType::Coin, .amount = 12'000},
                        {.type = RewardType::Diamond, .amount = 500},
                        {.type = RewardType::Viza, .amount = 3, .towerType = VizaType::SolarWind}},
            .expiredAt = TimeHelper::NowTimestamp() + 500'000};
  mail.title["en-US"] = Texts::leaderboardRankReward();
  mail.message["en-US"] = Texts::popupAppReviewBody();
  SetItem(InboxItemType::Unread, mail);
  SetExpanded(true);
}

}  // namespace Viza
