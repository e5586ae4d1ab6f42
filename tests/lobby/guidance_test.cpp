#include "player/guidance/guidance.h"
#include "core/popups/alert_popup.h"
#include "engine/draw/camera.h"
#include "engine/ui/input.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/battle/battle_button.h"
#include "lobby/guidance/guide_views.h"
#include "lobby/shop/shop_item.h"
#include "player/session/online_manager.h"
#include "popups/modes/matching_popup.h"
#include "popups/quests/attendance_popup.h"
#include "records/player_keys.h"
#include "texts/lobby.h"
#include "tutorial/forms.h"

namespace Viza {
namespace {

/// A player in the lobby who follows the guides by tapping the screen.
class GuidedPlayer : public InTheLobby {
 protected:
  GuidedPlayer() { showsTutorial = true; }
  void Touch(Vec2 viewport) {
    NextInput().MouseDown(viewport * ScreenSize());
    Wait(0.04f);
    NextInput().MouseUp(viewport * ScreenSize());
    Wait(0.04f);
  }
  template <class T>
  static T* FindOnScreen() {
    return World::Current().GetStage().Root().GetHereOrBelow<T>();
  }
  /// Returns the text of Quori's dialogue, even while a popup hides the guide. Empty if there is no dialogue.
  static std::string DialogueText() {
    const auto* form = FindOnScreen<DialogueForm>();
    return form ? form->Object().GetHereOrBelow<Label>()->text.GetDisplayedText() : "";
  }
  /// Returns the viewport position of the button that the guide asks the player to press, or nullopt if it
  /// shows none.
  static std::optional<Vec2> TargetPosition() {
    const auto* focus = FindOnScreen<FocusGuide>();
    if (!focus || !Canvas::Of(focus->Object())->IsActiveAndEnabled()) return {};
    return Camera::Main().WorldToViewport(focus->Object().WorldPosition());
  }
  /// Taps the button that the guide points to. Without one, taps the middle of the screen to continue the
  /// dialogue. Returns the text that was shown before the tap.
  std::string FollowGuide() {
    Wait(1);
    const std::string text = DialogueText();
    Touch(TargetPosition().value_or(Vec2{0.5f, 0.5f}));
    return text;
  }
  void FinishGuide() {
    for (int touches = 0; touches < 40 && Guidance::Ongoing(); ++touches) FollowGuide();
  }
};

TEST_F(GuidedPlayer, IsLedIntoTheFirstMatch) {
  Guidance::SetTrigger(GuidanceTrigger::First);
  EXPECT_EQ(FollowGuide(), Texts::guideText_StartingMainQuest_2_1());
  Touch({0.5f, 0.5f});  // ignored, as it is too early for the text to have been read
  EXPECT_EQ(FollowGuide(), Texts::guideText_StartingMainQuest_2_2());
  Wait(1);
  Touch({0.1f, 0.02f});  // the tab of the shop, which the guide blocks
  EXPECT_EQ(Spotlight::sceneCommand()->CurrentPage(), PageType::Battle);
  FollowGuide();
  ASSERT_EQ(FrontPopupName(), "MatchingPopup");
  EXPECT_TRUE(GuidanceHelper::HideQuickMatchCloseButton());
  EXPECT_FALSE(player.guidance.Available(GuidanceTrigger::First));
  Wait(11);  // after this time without an opponent, the player may leave the search
  EXPECT_FALSE(Guidance::Ongoing());
}

TEST_F(GuidedPlayer, LogsTheStartAndEndOfAnEmptyGuide) {
  std::string log;
  SetLogSink([&](LogLevel, std::string_view line) { log.append(line) += '\n'; });
  Guidance::SetTrigger(GuidanceTrigger::Nothing);
  SetLogSink({});
  EXPECT_NE(log.find("Set Nothing.\nNothing started.\n"), std::string::npos) << log;
  EXPECT_NE(log.find("Nothing finished.\n"), std::string::npos) << log;
}

TEST_F(GuidedPlayer, GuideEndsWhenAnotherSceneOpens) {
  Guidance::SetTrigger(GuidanceTrigger::First);
  for (int steps = 0; steps < 3; ++steps) FollowGuide();
  ASSERT_EQ(FrontPopupName(), "MatchingPopup");
  world.GetStage().LoadScene("TutorialScene");  // any other scene would do
  RunFrames(5);
  EXPECT_FALSE(Guidance::Ongoing());
  EXPECT_FALSE(FindOnScreen<FocusGuide>());
}

TEST_F(GuidedPlayer, GuideEndsWhenItsButtonDisappears) {
  Guidance::SetTrigger(GuidanceTrigger::First);
  FollowGuide();
  FollowGuide();
  Wait(1);
  ASSERT_TRUE(TargetPosition());
  FindOnScreen<BattleButton>()->Object().SetActive(false);
  Wait(0.2f);
  EXPECT_FALSE(TargetPosition());
  Wait(11);
  EXPECT_FALSE(Guidance::Ongoing());
}

TEST_F(GuidedPlayer, GuidePausesWhileAnotherPopupIsOpen) {
  Guidance::SetTrigger(GuidanceTrigger::First);
  Wait(1);
  AlertPopup::Open("News", "of the day");
  Wait(1);
  Touch({0.5f, 0.5f});
  EXPECT_EQ(DialogueText(), Texts::guideText_StartingMainQuest_2_1());
  Spotlight::sceneCommand()->CloseCurrentPopup();
  EXPECT_EQ(FollowGuide(), Texts::guideText_StartingMainQuest_2_1());
  EXPECT_EQ(FollowGuide(), Texts::guideText_StartingMainQuest_2_2());
}

TEST_F(GuidedPlayer, GuideDoesNotCoverAPopupThatOpensDuringATap) {
  Guidance::SetTrigger(GuidanceTrigger::First);
  FollowGuide();
  Wait(1);
  NextInput().MouseDown({540, 960});
  Wait(0.04f);
  AlertPopup::Open("News", "of the day");
  NextInput().MouseUp({540, 960});
  Wait(1);
  EXPECT_FALSE(TargetPosition()) << "the guide must not cover the news, or the player couldn't close them";
  Spotlight::sceneCommand()->CloseCurrentPopup();
  Wait(1);
  EXPECT_TRUE(TargetPosition());
}

TEST_F(GuidedPlayer, CanCloseAPopupThatWasOpenBeforeTheGuide) {
  AlertPopup::Open("News", "of the day");
  Guidance::SetTrigger(GuidanceTrigger::First);
  Wait(1);
  const Button& confirm =
      *AllActiveIn<Button>(Spotlight::sceneCommand()->GetCurrentPopup()->Object()).front();
  Touch(Camera::Main().WorldToViewport(confirm.Object().WorldPosition()));
  Wait(0.5f);
  EXPECT_EQ(FrontPopupName(), "") << "the touch should close the popup, although the guide covers its button";
  EXPECT_EQ(FollowGuide(), Texts::guideText_StartingMainQuest_2_1());
}

TEST_F(GuidedPlayer, GuideIsHiddenOnTheTitleScreen) {
  Guidance::SetTrigger(GuidanceTrigger::First);
  Wait(1);
  const Canvas& view = *Canvas::Of(FindOnScreen<DialogueForm>()->Object());
  OnlineManager::instance->Reset("a test");
  int titleFrames = 0, visibleFrames = 0;  // counted in frames
  for (int i = 0; i < 500; ++i, Wait(0.02f)) {
    if (world.GetStage().SceneName() != "HomeScene") continue;
    ++titleFrames;
    visibleFrames += view.IsActiveAndEnabled();
  }
  EXPECT_GT(titleFrames, 1);
  EXPECT_LE(visibleFrames, 1) << "the guide should only be visible before the first frame of the title";
  EXPECT_EQ(FollowGuide(), Texts::guideText_StartingMainQuest_2_1());
}

/// The guide must end even if the player closes the calendar immediately.
TEST_F(GuidedPlayer, GuideEndsWhenTheCalendarIsClosed) {
  for (const float delaySeconds : {0.02f, 0.1f, 0.3f, 2.0f}) {
    SetDaysToAttendanceReward(0);
    Spotlight::sceneCommand()->OpenPopup<AttendancePopup>([](AttendancePopup& popup) { popup.Setup(); });
    Guidance::SetTrigger(GuidanceTrigger::Attendance);
    Wait(delaySeconds);
    Spotlight::sceneCommand()->CloseCurrentPopup();
    Wait(2);
    EXPECT_FALSE(Guidance::Ongoing()) << "closed after " << delaySeconds << " s";
  }
}

class GuidedPlayerOnScreen : public GuidedPlayer, public testing::WithParamInterface<Vec2> {
 protected:
  GuidedPlayerOnScreen() { SetScreenSize(GetParam()); }
};

TEST_P(GuidedPlayerOnScreen, ClaimsTheFreeDealAndReturnsToTheBattlePage) {
  Guidance::SetTrigger(GuidanceTrigger::Second);
  const int coins = player.Coins();
  FinishGuide();
  EXPECT_FALSE(Guidance::Ongoing());
  EXPECT_GT(player.Coins(), coins);
  EXPECT_EQ(Spotlight::sceneCommand()->CurrentPage(), PageType::Battle);
}
INSTANTIATE_TEST_SUITE_P(EachScreen, GuidedPlayerOnScreen,
                         testing::Values(Vec2{810, 1080}, Vec2{1080, 1920}, Vec2{1080, 2400},
                                         Vec2{1920, 1080}));

TEST_F(GuidedPlayer, GuideEndsWhenThePurchaseFails) {
  auto collectedDeals = *player.dailyDeal;  // as if the player had collected the deals on another device
  for (auto& deal : collectedDeals.deals) deal.collected = true;
  ChangeRecordOnServer(PlayerDataKey::dailyDeal, collectedDeals);
  const int coins = player.Coins();
  Guidance::SetTrigger(GuidanceTrigger::Second);
  FinishGuide();
  EXPECT_FALSE(Guidance::Ongoing());
  EXPECT_EQ(player.Coins(), coins);
}

TEST_F(GuidedPlayer, ClaimsTodaysAttendanceReward) {
  SetDaysToAttendanceReward(0);
  Spotlight::sceneCommand()->OpenPopup<AttendancePopup>([](AttendancePopup& popup) { popup.Setup(); });
  player.guidance.done.clear();  // as if the player hadn't seen any guide
  EXPECT_FALSE(GuidanceHelper::CheckConditionalGuide(GuidanceTrigger::Second));
  ASSERT_TRUE(GuidanceHelper::CheckConditionalGuide(GuidanceTrigger::Attendance));
  EXPECT_FALSE(GuidanceHelper::CheckConditionalGuide(GuidanceTrigger::Attendance))
      << "the guide is already running";
  EXPECT_EQ(FollowGuide(), Texts::guideText_attendance_1_1());
  EXPECT_EQ(FollowGuide(), Texts::guideText_attendance_2_1());
  const int day = player.attendance.dayIndex;
  FollowGuide();
  EXPECT_EQ(player.attendance.dayIndex, day + 1);
  FinishGuide();
  EXPECT_FALSE(Guidance::Ongoing());
}

}  // namespace
}  // namespace Viza
