/*
 * Blocks the screen with a spinner, a loading screen or a guide, and checks what the waiting
 * player is offered. Each helper returns a function that removes its cover, so one test can go
 * through all three. A toast comes first and a question later, and both answers to the question
 * are covered: to keep waiting or to return to the title screen.
 */
#include "core/loading/progress_loading_screen.h"
#include "core/popups/spinner_popup.h"
#include "core/popups/toast_message.h"
#include "core/popups/yes_no_popup.h"
#include "engine/stage.h"
#include "engine/ui/button.h"
#include "fixtures/in_the_lobby.h"
#include "lobby/guidance/ui_guidance.h"

namespace Viza {
namespace {

/// The player is waiting while something blocks the screen.
class Covers : public InTheLobby {
 protected:
  using HideCover = std::function<void()>;
  static HideCover ShowProgress() {
    // The token identifies this one request for the loading screen, so removing it leaves those of
    // others in place.
    return [token = ProgressLoadingScreen::instance()->Append()] {
      ProgressLoadingScreen::instance()->Remove(token);
    };
  }
  static HideCover BlockForGuide() {
    const Ref<UIGuidance> guide = Instantiate("guidance/UIGuidance").Get<UIGuidance>();
    guide->SetInputBlocked(true);
    return [guide] { guide->SetInputBlocked(false); };
  }
  static YesNoPopup* FindQuestion() {
    return dynamic_cast<YesNoPopup*>(Spotlight::sceneCommand()->GetCurrentPopup());
  }
  static bool IsToastShown() { return ToastMessage::IsValueCreated() && ToastMessage::IsShown(); }
};

TEST_F(Covers, AskThePlayerAfterALongWait) {
  for (HideCover (*cover)() : {&ShowSpinner, &Covers::ShowProgress, &Covers::BlockForGuide}) {
    const HideCover uncover = cover();
    // The waits add up: no toast after 4 seconds, a toast but no question after 6, and the
    // question after 16.
    Wait(4);
    EXPECT_FALSE(IsToastShown()) << "there should be no message yet, because most replies arrive soon";
    Wait(2);
    EXPECT_TRUE(IsToastShown());
    EXPECT_FALSE(FindQuestion());
    Wait(10);
    ASSERT_TRUE(FindQuestion());
    Tap(FindQuestion()->Object().GetHereOrBelow<Button>()->Object());
    EXPECT_FALSE(FindQuestion()) << "the cover must not block its own question";
    // Declining starts a new wait: there is no question after 13 more seconds, but there is one
    // after 16.
    Wait(13);
    EXPECT_FALSE(FindQuestion());
    Wait(3);
    EXPECT_TRUE(FindQuestion());
    uncover();
    Wait(0.1f);
    EXPECT_EQ(FrontPopupName(), "") << "the question should close with its cover";
    Wait(20);
    EXPECT_EQ(FrontPopupName(), "");
  }
}

TEST_F(Covers, ReturnToTheTitleScreen) {
  const HideCover uncover = ShowSpinner(), another = ShowSpinner();
  Wait(16);
  ASSERT_TRUE(FindQuestion());
  EXPECT_EQ(Spotlight::sceneCommand()->GetPoups<YesNoPopup>().size(), 1u)
      << "there should only be one question for both";
  // The title screen must come up although neither spinner has been removed, and the game then
  // goes on to the lobby without them.
  FindQuestion()->OnYes();
  Wait(0.1f);
  EXPECT_EQ(world.GetStage().SceneName(), "HomeScene");
  Wait(5);
  EXPECT_EQ(world.GetStage().SceneName(), "MainScene");
  EXPECT_EQ(FrontPopupName(), "");
  // The covers are gone with their scene by now, so removing them late must do no harm.
  uncover();
  another();
}

TEST_F(Covers, CloseWhenTheirCallbackIsDropped) {
  {
    // The function is destroyed without being called, as when a request drops its callback. The
    // spinner must close then, or it would block the screen for good.
    const HideCover forgotten = ShowSpinner();
  }
  Wait(0.1f);
  EXPECT_EQ(FrontPopupName(), "");
}

}  // namespace
}  // namespace Viza
