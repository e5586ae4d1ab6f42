/*
 * Checks the calendar of daily rewards: when it opens, what it pays and how it moves on to the
 * next day or the next calendar. The tests set the player's attendance record, open the calendar
 * through the lobby or directly, and claim with the escape key, the close button or an item's
 * request. `dayIndex` counts from 0 and equals the number of days already claimed. A day passes in
 * one long frame of 86,400 seconds, and the wait after it gives the game time to notice.
 */
#include "popups/quests/attendance_popup.h"

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "engine/draw/canvas.h"
#include "fixtures/in_the_lobby.h"
#include "player/changes/player_data_manager.h"
#include "popups/quests/attendance_item.h"
#include "records/quests/attendance_helper.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"
#include "rules/towers/viza_type.h"
#include "services/functions/account/login_record.h"
#include "texts/quests.h"

namespace Viza {
namespace {

class AttendanceCalendar : public InTheLobby {
 protected:
  /// Marks all towers as removed from the deck, so that the lobby doesn't suggest adding one from the day's
  /// chest.
  AttendanceCalendar() {
    for (const auto& [type, name] : kValues<VizaType>) PlayerDataManager::instance().StopSuggesting(type);
  }
  void OpenLobby() {
    world.GetStage().LoadScene("MainScene");
    Wait(2);
  }
  /// Returns the calendar, which must be in front.
  static AttendancePopup& FrontCalendar() {
    // Throws `std::bad_cast` if another popup is in front, for example a chest that has not been
    // closed yet.
    return dynamic_cast<AttendancePopup&>(*Spotlight::sceneCommand()->GetCurrentPopup());
  }
  static std::ptrdiff_t CountClaimedDays() {
    return std::ranges::count(AllActiveIn<AttendanceItem>(FrontCalendar().Object()),
                              AttendancenState::Received, &AttendanceItem::GetAttendanceState);
  }
  // Counts the labels that offer a reward rather than the items' states, so it checks what the
  // player can read.
  static std::ptrdiff_t CountClaimableDays() {
    return std::ranges::count(AllActiveIn<Label>(FrontCalendar().Object()), Texts::attendanceItemReceive(),
                              [](const Label* label) { return label->text.GetDisplayedText(); });
  }
  void PressEscape() {
    // Sets the key for the next frame. With a reward to claim, the first press claims it and
    // leaves the calendar open; the next press closes it.
    NextInput().escapeReleased = true;
    Wait(1);
  }
  /// If the day's reward was a chest, closes the chest's popup.
  void CloseChest() {
    // The kind of reward depends on the day, so both cases must work. With another reward, this
    // only waits.
    if (FrontPopupName() == "ChestUnboxingPopup") Spotlight::sceneCommand()->CloseCurrentPopup();
    Wait(1);
  }
  static int BadgeCount() {
    return AppService::UINotification().RequestCacheEach(NotificationType::AttendanceReceivable, 0);
  }
};

TEST_F(AttendanceCalendar, OpensOnceADay) {
  SetDaysToAttendanceReward(0);
  for (int day = 1; day <= 2; ++day) {
    OpenLobby();
    ASSERT_EQ(FrontPopupName(), "AttendancePopup") << day;
    EXPECT_EQ(BadgeCount(), 1);
    // On day 1 the count goes from 0 to 1, and on day 2 from 1 to 2, so the second round also
    // shows that the first claim was kept.
    EXPECT_EQ(CountClaimedDays(), day - 1);
    PressEscape();  // claims the reward
    CloseChest();
    ASSERT_EQ(FrontPopupName(), "AttendancePopup") << day;
    EXPECT_EQ(CountClaimedDays(), day);
    EXPECT_EQ(BadgeCount(), 0);
    PressEscape();
    EXPECT_EQ(FrontPopupName(), "") << day;
    // Loading the lobby again on the same day must not bring the calendar back.
    OpenLobby();
    EXPECT_EQ(FrontPopupName(), "") << "the player has already taken today's reward";
    world.RunFrame(86'400);
    Wait(1);
    EXPECT_EQ(BadgeCount(), 1) << "the open lobby should notice the new day";
  }
}

TEST_F(AttendanceCalendar, OffersTheNextDayAtMidnightWhileItIsOpen) {
  SetDaysToAttendanceReward(0);
  OpenLobby();
  EXPECT_EQ(CountClaimableDays(), 1);
  PressEscape();
  CloseChest();
  EXPECT_EQ(CountClaimableDays(), 0);
  // Unlike in the test above, the calendar stays open over midnight and has to offer the new day
  // without being opened again.
  world.RunFrame(86'400);
  Wait(1);
  EXPECT_EQ(CountClaimableDays(), 1);
}

/// Neither a reward's amount nor the large picture of a legendary tower may overlap the countdown below them.
TEST_F(AttendanceCalendar, DoesNotCoverTheCountdownToTheNextDay) {
  // Transforms two opposite corners of the component's own box, so that parts with different
  // parents and scales can be compared in the same coordinates.
  const auto box = [](const Component* shown) {
    const Box own = shown->Object().LocalBox();
    const Vec2 corner = shown->Object().ToWorld() * Vec2{own.x, own.y},
               end = shown->Object().ToWorld() * Vec2{own.x + own.width, own.y + own.height};
    return Box{corner.x, corner.y, end.x - corner.x, end.y - corner.y};
  };
  for (int day = 1; day < 7; ++day) {
    // The next reward is 9,000 seconds away, which is 2 hours and 30 minutes. The countdown
    // therefore starts with "2 h", and the half second of waiting can't change that.
    ChangeRecord(
        PlayerDataKey::attendance,
        PlayerAttendance{
            .attendanceId = 1, .dayIndex = day, .nextRefreshTimestamp = TimeHelper::NowTimestamp() + 9'000});
    auto& calendar = Spotlight::sceneCommand()->OpenPopup<AttendancePopup>(&AttendancePopup::Setup);
    Wait(0.5f);
    // With `day` rewards claimed, the item at this index is the next one, which shows the
    // countdown.
    const SceneObject& item =
        AllActiveIn<AttendanceItem>(calendar.Object()).at(static_cast<std::size_t>(day))->Object();
    std::vector<Component*> shown;
    for (Label* label : AllActiveIn<Label>(item)) shown.push_back(label);
    for (Canvas* front : AllActiveIn<Canvas>(item)) shown.push_back(front);
    // Hidden parts can't cover anything. They must be removed before the search below, because
    // erasing would invalidate the iterator `countdown`.
    std::erase_if(shown, [](const Component* part) { return !part->Object().IsActiveInScene(); });
    const auto countdown = std::ranges::find_if(shown, [](const Component* part) {
      const auto* label = dynamic_cast<const Label*>(part);
      return label && label->text.GetDisplayedText().starts_with("2 h");
    });
    ASSERT_NE(countdown, shown.end()) << day;
    for (const Component* part : shown)
      EXPECT_TRUE(part == *countdown || Overlap(box(part), box(*countdown)).height == 0)
          << "after day " << day;
    calendar.Close();
    Wait(0.5f);
  }
}

TEST_F(AttendanceCalendar, GrantsTheDisplayedReward) {
  const Attendance& calendar =
      *TitleData::instance().attendanceBundle().AttendanceMap().Find(player.attendance.attendanceId);
  std::size_t day = 0;
  // Reads `day` at each call, so the loop can move it on until it finds a reward in diamonds. `at`
  // throws if the calendar has none.
  const auto reward = [&] { return TitleData::instance().shop().Find(calendar.rewardIds.at(day)); };
  while (reward()->type != RewardType::Diamond) ++day;
  // The record is set before the lobby opens, so that the calendar comes up with this day as the
  // one to claim.
  ChangeRecord(PlayerDataKey::attendance,
               PlayerAttendance{.attendanceId = calendar.id, .dayIndex = static_cast<int>(day)});
  OpenLobby();
  const int diamonds = player.Diamonds();
  AttendanceItem& today = *AllActiveIn<AttendanceItem>(FrontCalendar().Object()).at(day);
  today.RequestDailyAttendance();
  // The second request is sent before the first has been answered. The reward must still be added
  // only once, as the loop below checks in the game and on the server.
  today.RequestDailyAttendance();
  Wait(1);
  for (const char* when : {"at once", "after reading the account"}) {
    EXPECT_EQ(player.Diamonds(), diamonds + reward()->amount) << when;
    AuthManager::instance().RefreshPlayerData();
    Wait(0.5f);
  }
}

/// The server has given the reward, but its reply was lost. The player must still be able to close the
/// calendar.
TEST_F(AttendanceCalendar, CanBeClosedAfterALostReply) {
  SetDaysToAttendanceReward(0);
  OpenLobby();
  JsonObject parameters;
  parameters.Add("attendanceId", std::int64_t{player.attendance.attendanceId});
  parameters.Add("dayIdx", std::int64_t{0});
  // Claims the day with empty callbacks. The server counts it, but the game learns nothing and
  // still shows no claimed day.
  PlayFabCommunicator::ExecuteCloudScript({"requestAttendance"}, std::move(parameters), {}, {});
  Wait(0.5f);
  EXPECT_EQ(CountClaimedDays(), 0);
  // Tries to claim the same day again. The calendar must then show it as claimed, or the second
  // press couldn't close it.
  PressEscape();
  EXPECT_EQ(CountClaimedDays(), 1);
  PressEscape();
  EXPECT_EQ(FrontPopupName(), "");
}

TEST_F(AttendanceCalendar, ShowsItsLastDayUntilTheNextOneBegins) {
  PlayerAttendance record{.attendanceId = 1, .dayIndex = 6};
  ChangeRecord(PlayerDataKey::attendance, record);
  OpenLobby();
  EXPECT_EQ(CountClaimedDays(), 6);
  // Six of seven days are claimed, so closing the calendar claims the last one.
  FrontCalendar().CloseBtnLogic();
  Wait(1);
  // Closes what the reward has opened until the calendar is in front again.
  while (FrontPopupName() != "AttendancePopup") {
    Spotlight::sceneCommand()->CloseCurrentPopup();
    Wait(1);
  }
  EXPECT_EQ(CountClaimedDays(), 7);
  // The record already names the next calendar, but the open popup must keep showing the seven
  // claimed days until midnight.
  EXPECT_NE(player.attendance.attendanceId, 1);
  world.RunFrame(86'400);
  Wait(1);
  EXPECT_EQ(CountClaimedDays(), 0) << "a new calendar should begin";
}

/// After the calendar for returning players, the monthly one continues on the day where the player had left
/// it. Only the server stores this day.
TEST_F(AttendanceCalendar, ContinuesAfterTheCalendarForReturningPlayers) {
  for (const float late : {0.2f, 10.0f}) {  // the player taps at once, or later
    const int now = TimeHelper::NowTimestamp(),
              midnight = TimeHelper::ToTimestamp(TimeHelper::NextDailyTime());
    // Only the server gets `leftDay`, so the game must ask for it before the monthly calendar can
    // continue there.
    ChangeRecordOnServer(kLoginRecordKey, LoginRecord{.lastLogin = now, .lastVisit = now, .leftDay = 20});
    ChangeRecord(
        PlayerDataKey::attendance,
        PlayerAttendance{
            .attendanceId = 2, .prevAttendanceId = 3, .dayIndex = 0, .nextRefreshTimestamp = midnight});
    Spotlight::sceneCommand()->OpenPopup<AttendancePopup>(&AttendancePopup::Setup);
    // One frame that lasts exactly until midnight, when the calendar for returning players gives
    // way.
    world.RunFrame(static_cast<float>(midnight - TimeHelper::NowTimestamp()));
    Wait(1 + late);
    // Claiming the day with index 20 makes the index 21. Two taps are allowed for this, and the
    // loop ends early once the index is reached or another popup is in front.
    for (int tap = 0; tap < 2 && FrontPopupName() == "AttendancePopup" && player.attendance.dayIndex != 21;
         ++tap) {
      const auto items = AllActiveIn<AttendanceItem>(FrontCalendar().Object());
      const auto today = std::ranges::find_if(items, [](const AttendanceItem* item) {
        return std::ranges::count(AllActiveIn<Label>(item->Object()), Texts::attendanceItemReceive(),
                                  [](const Label* label) { return label->text.GetDisplayedText(); }) > 0;
      });
      ASSERT_NE(today, items.end()) << late;
      (*today)->RequestDailyAttendance();
      Wait(2);
    }
    EXPECT_EQ(player.attendance.dayIndex, 21) << late;
    // The next round needs a lobby without popups, so rewards and the calendar are closed here.
    for (; !FrontPopupName().empty(); Wait(1)) Spotlight::sceneCommand()->CloseCurrentPopup();
  }
}

}  // namespace
}  // namespace Viza
