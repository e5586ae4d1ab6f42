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
  using Uncover = std::function<void()>;
  static Uncover ShowProgress() {
    return [token = ProgressLoadingScreen::instance()->Append()] {
      ProgressLoadingScreen::instance()->Remove(token);
    };
  }
  static Uncover BlockForGuide() {
    const Ref<UIGuidance> guide = Instantiate("guidance/UIGuidance").Get<UIGuidance>();
    guide->SetInputBlock(true);
    return [guide] { guide->SetInputBlock(false); };
  }
  static YesNoPopup* Question() {
    return dynamic_cast<YesNoPopup*>(Spotlight::sceneCommand()->GetCurrentPopup());
  }
  static bool IsTold() { return ToastMessage::IsValueCreated() && ToastMessage::IsShown(); }
};

TEST_F(Covers, AskThePlayerAfterALongWait) {
  for (Uncover (*cover)() : {&ShowSpinner, &Covers::ShowProgress, &Covers::BlockForGuide}) {
    const Uncover uncover = cover();
    Wait(4);
    EXPECT_FALSE(IsTold()) << "there should be no message yet, because most replies arrive soon";
    Wait(2);
    EXPECT_TRUE(IsTold());
    EXPECT_FALSE(Question());
    Wait(10);
    ASSERT_TRUE(Question());
    Tap(Question()->Object().GetBelow<Button>()->Object());
    EXPECT_FALSE(Question()) << "the cover must not block its own question";
    Wait(13);
    EXPECT_FALSE(Question());
    Wait(3);
    EXPECT_TRUE(Question());
    uncover();
    Wait(0.1f);
    EXPECT_EQ(Front(), "") << "the question should close with its cover";
    Wait(20);
    EXPECT_EQ(Front(), "");
  }
}

TEST_F(Covers, LeadToTheTitle) {
  const Uncover uncover = ShowSpinner(), another = ShowSpinner();
  Wait(16);
  ASSERT_TRUE(Question());
  EXPECT_EQ(Spotlight::sceneCommand()->GetPoups<YesNoPopup>().size(), 1u)
      << "there should only be one question for both";
  Question()->OnYes();
  Wait(0.1f);
  EXPECT_EQ(world.GetStage().SceneName(), "HomeScene");
  Wait(5);
  EXPECT_EQ(world.GetStage().SceneName(), "MainScene");
  EXPECT_EQ(Front(), "");
  uncover();
  another();
}

TEST_F(Covers, CloseWhenTheirCallbackIsDropped) {
  { const Uncover forgotten = ShowSpinner(); }
  Wait(0.1f);
  EXPECT_EQ(Front(), "");
}

}  // namespace
}  // namespace Viza
