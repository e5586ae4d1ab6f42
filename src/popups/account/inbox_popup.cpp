/*
 * Keeps a list of letters in step with the player's inbox and asks the server to read or claim
 * them. SetPopup clears the list and lets Show fill it; while the popup is open, each InboxChanged
 * event calls Show again, which matches letters by mail id. Clicks reach OnClickExpand and Claim
 * through callbacks that AddOrUpdateItem sets. Between these updates, OnFrame renews the remaining
 * times and the wait before the next refresh.
 */
#include "popups/account/inbox_popup.h"

#include <algorithm>

#include "core/popups/spinner_popup.h"
#include "core/popups/toast_message.h"
#include "engine/format.h"
#include "engine/ui/layout.h"
#include "player/backend/lobby_component.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "popups/account/inbox_item.h"
#include "popups/rewards/reward_queue.h"
#include "rules/quests/attendance_types.h"
#include "rules/rewards/reward_type.h"
#include "rules/towers/viza_type.h"
#include "texts/account.h"
#include "texts/enum_texts.h"
#include "texts/failures.h"
#include "texts/lobby.h"
#include "texts/ranking.h"

namespace Viza {

REGISTER_COMPONENT(InboxPopup);

static constexpr int REFRESH_INTERVAL = 10;  // seconds

void InboxPopup::OnCreated() {
  Popup::OnCreated();
  // A closed popup can ignore changes, because SetPopup builds the list anew from the inbox it is
  // given.
  PlayerData::instance().InboxChanged.Add(this, [this](const Inbox& inbox) {
    if (IsOpen()) Show(inbox);
  });
}

void InboxPopup::SetPopup(const Inbox& inbox, Vec2 menuBoxButtonPos) {
  m_menuButtonPosition = menuBoxButtonPos;
  // Empties m_items before the objects are destroyed, so FindItem can't return an old item when
  // Show runs below.
  for (const Ref<InboxItem>& item : std::exchange(m_items, {})) Destroy(&item->Object());
  scroll->SetPosition(0);
  Show(inbox);
}

// ---- Letters

/// Updates the list. Adds new letters at the top, with the unread ones above the read ones. Letters that are
/// already listed keep their position, even after they have expired. Other expired letters aren't added.
void InboxPopup::Show(const Inbox& inbox) {
  // Only the id is taken from a deleted letter; the content stays the one already listed. The copy
  // keeps SetItem from getting a reference to the very member that it assigns to.
  for (const Mail& mail : inbox.deleted)
    if (const InboxItem* item = FindItem(mail.id))
      AddOrUpdateItem(InboxItemType::Deleted, Mail(item->GetMail()));
  // Each new item goes to the top, so the group added last ends up highest. In an empty list, read
  // letter 4 and then unread letters 1, 2 and 3 give the order 3, 2, 1, 4.
  for (const Mail& mail : inbox.read) AddOrUpdateItem(InboxItemType::Read, mail);
  for (const Mail& mail : inbox.unread) AddOrUpdateItem(InboxItemType::Unread, mail);
  emptyMessage->SetActive(m_items.empty());
  claimAllButton->interactable = !inbox.unread.empty();
  m_updateTimer.Reset();
}

InboxItem* InboxPopup::FindItem(const std::string& mailId) const {
  const auto found =
      std::ranges::find_if(m_items, [&](const Ref<InboxItem>& item) { return item->GetMail().id == mailId; });
  return found == m_items.end() ? nullptr : found->Get();
}

void InboxPopup::AddOrUpdateItem(InboxItemType type, const Mail& mail) {
  InboxItem* item = FindItem(mail.id);
  if (!item) {
    item = Instantiate(row.name, itemBase.Get()).Get<InboxItem>();
    item->Object().MakeFirstSibling();
    // The callbacks belong to the item that they capture, so the pointer doesn't outlive it. They
    // ask the item for its mail at the time of the click and therefore stay right after later
    // calls of SetItem.
    item->onExpandClicked = [this, item] { OnClickExpand(*item); };
    item->onClaim = [this, item] {
      Claim(MailReadType::Single, item->GetMail().id, item->ClaimButtonPosition());
    };
    m_items.emplace_back(item);
  }
  item->SetItem(type, mail);
}

/// Expands the letter or collapses it. Only one letter is expanded at a time. Expanding an unread letter
/// without gifts marks it as read.
void InboxPopup::OnClickExpand(InboxItem& target) {
  // Worked out before the loop, which changes the target's own expansion. If the target is already
  // open, this is false and the loop collapses it along with the rest.
  const bool expands = !target.IsExpanded() && target.Type() != InboxItemType::Deleted;
  for (const Ref<InboxItem>& item : m_items) item->SetExpanded(expands && item.Get() == &target);
  if (expands) ScrollIntoView(target.Object());
  // Reward mail is left out because Claim collects gifts through this same ReadInbox call.
  if (expands && target.Type() == InboxItemType::Unread && target.GetMail().type == MailType::Notice)
    LobbyComponent::ReadInbox(MailReadType::Single, target.GetMail().id, {});
}

/// Scrolls just far enough to show the whole letter, or its beginning if it is taller than the view.
void InboxPopup::ScrollIntoView(const SceneObject& letter) {
  // Expanding and collapsing have just changed heights, so the layout is rebuilt before positions
  // are measured.
  RebuildLayout(*scroll->content);
  const float top = scroll->PositionOf(letter), position = scroll->Position();
  // The maximum scrolls down until the letter's end is visible, and the minimum stops at its top.
  // Take a view length of 600 at position 0 and a letter at 500: a height of 300 gives 200, while
  // a height of 900 would give 800 and is limited to 500. A letter that starts above the current
  // position is scrolled back to its top.
  const float targetPosition =
      std::min(std::max(position, top + letter.Size().y - scroll->ViewLength()), top);
  if (targetPosition != position) scroll->GlideTo(targetPosition);
}

// ---- Gifts

void InboxPopup::Claim(MailReadType type, const std::string& mailId, Vec2 effectFrom) {
  // The reply may come after the popup is gone. The menu position is therefore copied, and the
  // popup is held as a Ref that is tested before use.
  LobbyComponent::ReadInbox(
      type, mailId,
      [=, menu = m_menuButtonPosition, self = Ref<InboxPopup>(this)](const auto& added, const auto& towers) {
        OnAddedResults(added, towers, self ? &self->Object() : nullptr, effectFrom, menu);
      },
      [](const std::string& reason) {
        // Raised on failure too, so an open popup shows its letters again from the stored inbox. A
        // letter that was already read leads to no error message.
        PlayerData::instance().InvokeInboxChanged();
        if (!reason.ends_with("already read"))
          ToastMessage::instance()->ShowMessageWithSound(Texts::notYetTryLater());
      },
      ShowSpinner());
}

// The id is empty because the request is for all letters, not for one.
void InboxPopup::OnClickClaimAll() { Claim(MailReadType::All, "", claimAllButton->Object().WorldPosition()); }

// ---- Refreshing, and remaining times

static int SecondsUntilRefreshAllowed() {
  // Zero or less means that a refresh is allowed. If the last one was at 100, the result at 104 is
  // 6, and at 110 it is 0.
  return PlayerData::instance().lastInboxRefreshed + REFRESH_INTERVAL - TimeHelper::NowTimestamp();
}

void InboxPopup::OnClickRefresh() {
  // Checked here as well, because the cover over the button changes only when the timer ticks and
  // can lag behind.
  if (SecondsUntilRefreshAllowed() > 0) return;
  LobbyComponent::UpdateInbox({}, {});
  m_updateTimer.Reset();
}

void InboxPopup::OnFrame() {
  if (m_updateTimer.TryTick()) UpdateRemainingTimes();
}

void InboxPopup::UpdateRemainingTimes() {
  const int secondsToWait = SecondsUntilRefreshAllowed();
  refreshPendingCover->SetActive(secondsToWait > 0);
  refreshTimerValue->text = ToText(secondsToWait);
  for (const Ref<InboxItem>& item : m_items) item->UpdateTimeLeft();
}

void InboxPopup::Preview() {
  const int now = TimeHelper::NowTimestamp();
  const auto letter = [&](std::string id, MailType type, std::string_view title, int days,
                          std::vector<MailReward> rewards) {
    Mail mail{
        .id = std::move(id), .type = type, .rewards = std::move(rewards), .expiredAt = now + days * 86'400};
    mail.title["en-US"] = title;
    mail.message["en-US"] = Texts::popupAppReviewBody();
    return mail;
  };
  using enum RewardType;
  const std::vector<MailReward> prizes{
      {.type = Chest, .amount = 1, .chestId = "legend"},
      {.type = Coin, .amount = 12'000},
      {.type = Diamond, .amount = 500},
      {.type = Viza, .amount = 3, .towerType = VizaType::SolarWind},
      {.type = KingTower, .amount = 5, .kingTowerType = KingTowerType::Iron}};
  SetPopup({.unread = {letter("1", MailType::Notice, Texts::notice(), 14, {}),
                       letter("2", MailType::Reward, Texts::attendanceTypes[AttendanceType::Return], 2,
                              {{.type = Viza, .amount = 1, .towerType = VizaType::Joker}}),
                       letter("3", MailType::Reward, Texts::leaderboardRankReward(), 7, prizes)},
            .read = {letter("4", MailType::Reward, Texts::attendanceTypes[AttendanceType::New], 1,
                            {{.type = Diamond, .amount = 20}})},
            .deleted = {}});
  // SetPopup has just added letter 3, so the result can't be null. It is reward mail, so expanding
  // it sends no request.
  OnClickExpand(*FindItem("3"));
}

}  // namespace Viza
