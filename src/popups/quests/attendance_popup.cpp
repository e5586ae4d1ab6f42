#include "popups/quests/attendance_popup.h"

#include <algorithm>

#include "core/app_service.h"
#include "core/content/example_content.h"
#include "core/device/input_manager.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "engine/log.h"
#include "engine/random_index.h"
#include "player/backend/quest_component.h"
#include "player/badges/attendance_badge.h"
#include "player/player_data.h"
#include "popups/quests/attendance_item.h"
#include "popups/quests/speech_balloon.h"
#include "records/quests/attendance_helper.h"
#include "rules/title_data.h"
#include "texts/enum_texts.h"
#include "texts/quests.h"
#include "texts/text_formats.h"

namespace Viza {

REGISTER_COMPONENT(AttendancePopup);

static constexpr std::size_t MAX_DAY = 28;

static bool IsTodaysRewardClaimed() {
  return AttendanceHelper::IsPlayerAttendancedToday(PlayerData::instance().attendance,
                                                    TimeHelper::NowTimestamp());
}

/// Returns the calendar and day of the reward that can be claimed now; both 0 if there is none.
static std::pair<int, int> ClaimableCalendarDay() {
  const PlayerAttendance& player = PlayerData::instance().attendance;
  return IsTodaysRewardClaimed() ? std::pair(0, 0) : std::pair(player.attendanceId, player.dayIndex);
}

/// Returns the calendar that contains today's reward. After the last day was claimed, the player's record
/// already refers to the next calendar.
static const Attendance* TodaysCalendar() {
  const PlayerAttendance& player = PlayerData::instance().attendance;
  const auto& calendars = TitleData::instance().attendanceBundle().AttendanceMap();
  const Attendance* last = calendars.Find(player.prevAttendanceId);
  return player.dayIndex == 0 && IsTodaysRewardClaimed() && last ? last : calendars.Find(player.attendanceId);
}

void AttendancePopup::OnCreated() {
  Popup::OnCreated();
  OnlyButtonClosable = true;
}

/// Gives a touch outside the popup the same effect as the close button.
void AttendancePopup::OnEnabled() {
  bindedInputID = AppService::Input().BindAction(InputType::Touch, InputEvent::OnFinished, [this](Vec2) {
    const BaseScene* scene = Spotlight::sceneCommand();
    if (scene && scene->GetCurrentPopup() == this && !IsSelected()) CloseBtnLogic();
  });
}
void AttendancePopup::OnDisabled() {
  if (AppService::IsValueCreated()) AppService::Input().UnbindAction(bindedInputID);
}

void AttendancePopup::Setup() {
  const Attendance* calendar = TodaysCalendar();
  if (!calendar) {
    LogWarning(
        Format("Unknown calendar of daily rewards: {0}", PlayerData::instance().attendance.attendanceId));
    return Close();
  }
  m_claimableDay = ClaimableCalendarDay();
  ShowCalendarType(*calendar);
  SetTab(*calendar);
  closeButton->SetActive(!FindClaimableItem());
  UpdateAttendanceBadge();
  if (PlayerData::instance().guidance.Available(GuidanceTrigger::Attendance))
    QuestComponent::RequestDoneGuidance(GuidanceTrigger::Attendance);
}

void AttendancePopup::ShowCalendarType(const Attendance& attendance) {
  titleText->text = Texts::RemoveLineFeed(Texts::attendanceTypes[attendance.type]);
  bgReturn->SetActive(attendance.type == AttendanceType::Return);
  const bool isNew = attendance.type == AttendanceType::New;
  bgNew->SetActive(isNew);
  if (!isNew) return;
  const auto sayings = Texts::AttendancePopupSaying();
  speechBalloon->RequestSpeech(std::string(sayings[RandomIndex(sayings.size())]()), true, 0.005f);
}

void AttendancePopup::SetTab(const Attendance& attendance) {
  const std::size_t days = std::min(attendance.rewardIds.size(), MAX_DAY);
  while (m_items.size() < days) {
    AttendanceItem& item = *Instantiate(itemTemplate.name, listItems.Get()).Get<AttendanceItem>();
    item.OnRewardReceived = [this] { Setup(); };
    item.OnNothingClaimed = [this, &item] {
      Setup();
      if (FindClaimableItem() == &item) Close();  // client and server disagree about the current day
    };
    m_items.emplace_back(&item);
  }
  for (std::size_t i = 0; i < m_items.size(); ++i) {
    m_items[i]->Object().SetActive(i < days);
    if (i < days) m_items[i]->Setup(attendance, static_cast<int>(i) + 1);
  }
}

AttendanceItem* AttendancePopup::FindClaimableItem() const {
  const auto found = std::ranges::find_if(m_items, [](const Ref<AttendanceItem>& item) {
    return item->Object().IsSelfActive() && item->GetAttendanceState() == AttendancenState::ReceiveAvailable;
  });
  return found == m_items.end() ? nullptr : found->Get();
}

void AttendancePopup::CloseBtnLogic() {
  if (AttendanceItem* today = FindClaimableItem()) return today->RequestDailyAttendance();
  Close();
}

/// Updates the remaining times, and the whole calendar when another reward can be claimed.
void AttendancePopup::OnFrame() {
  if (!m_updateTimer.TryTick()) return;
  if (!IsTodaysRewardClaimed() && ClaimableCalendarDay() != m_claimableDay) return Setup();
  for (const Ref<AttendanceItem>& item : m_items)
    if (item->Object().IsSelfActive()) item->UpdateCountdown();
}

// ---- Examples

static void LoadExample(const PlayerAttendance& player) {
  LoadExampleContent();
  PlayerData::instance().attendance = player;
}
void AttendancePopup::Preview() {
  LoadExample({.attendanceId = 2, .dayIndex = 10});
  Setup();
}
void AttendancePopup::PreviewNew() {
  LoadExample({.attendanceId = 1});
  Setup();
}
void AttendancePopup::PreviewReturn() {
  LoadExample({.attendanceId = 3, .dayIndex = 2});
  Setup();
}
void AttendancePopup::PreviewClaimed() {
  LoadExample(
      {.attendanceId = 2, .dayIndex = 17, .nextRefreshTimestamp = TimeHelper::NowTimestamp() + 30'000});
  Setup();
}

}  // namespace Viza
