#include "lobby/frame/main_scene.h"

#include "battle/loading/battle_loading_screen.h"
#include "battle/loading/mirror_loading_screen.h"
#include "core/loading/loading_screen.h"
#include "core/popups/yes_no_popup.h"
#include "core/scenes/spotlight.h"
#include "engine/device/preferences.h"
#include "engine/device/screen.h"
#include "player/player_data.h"
#include "texts/texts.h"
#include "worlds/one_world.h"

namespace Viza {
namespace {

class MainPage : public OneWorld {
 protected:
  MainPage() {
    Instantiate("loader");
    world.GetStage().LoadScene("MainScene");
    Frames(3);
  }
  static BaseScene& Page() { return *Spotlight::sceneCommand(); }
  /// Taps the button that calls an operation of the scene.
  void Press(std::string_view operation) {
    std::vector<Button*> buttons;
    Page().Object().GetAllBelow(buttons);
    for (const Button* button : buttons)
      for (const Wire& wire : button->onClick.wires)
        if (wire.operation->name == operation) return Tap(button->Object());
    FAIL() << "no button for " << operation;
  }
  static std::string_view Front() {
    const Popup* popup = Page().GetCurrentPopup();
    return popup ? ClassName(typeid(*popup)) : "";
  }
  void Wait(float seconds) { Frames(static_cast<int>(seconds * 50) + 1); }
};

TEST_F(MainPage, OpensTheDialogs) {
  for (const auto& [operation, popup] : std::map<std::string_view, std::string_view>{
           {"OnAlert", "AlertPopup"}, {"OnQuestion", "YesNoPopup"}, {"OnDiamonds", "UseDiaPopup"}}) {
    Press(operation);
    EXPECT_EQ(Front(), popup);
    Page().CloseCurrentPopup();
    Wait(0.3f);
  }
  Press("OnSpinner");
  EXPECT_EQ(Front(), "SpinnerPopup");
  Wait(2);
  EXPECT_EQ(Front(), "");
}

TEST_F(MainPage, ShowsRewardsOneAfterTheOther) {
  const int coins = PlayerData::instance().Coins();
  Press("OnReward");
  for (const std::string_view popup : {"ChestUnboxingPopup", "SingleUnboxingPopup"}) {
    Wait(1);
    ASSERT_EQ(Front(), popup);
    Tap(Page().GetCurrentPopup()->Object().GetBelow<Button>()->Object());
  }
  Wait(1);
  EXPECT_EQ(Front(), "");
  EXPECT_EQ(PlayerData::instance().Coins(), coins + 750);
}

TEST_F(MainPage, SpeaksTheNextLanguageAtOnce) {
  PlayerData::instance().SetLanguage(VimoLanguage::German);
  Press("OnNextLanguage");
  EXPECT_EQ(Texts::yesText(), "Oui");
  EXPECT_EQ(Preferences::GetText("LastSavedVimoLanguage"), "French") << "for the next start";
}

TEST_F(MainPage, AsksBeforeTheGameEnds) {
  for (const std::string_view popup : {"YesNoPopup", "", "YesNoPopup"}) {
    NextInput().escapeReleased = true;
    Frames(20);
    EXPECT_EQ(Front(), popup);
  }
  dynamic_cast<YesNoPopup*>(Page().GetCurrentPopup())->OnYes();
  EXPECT_TRUE(world.GetStage().Quits());
}

TEST_F(MainPage, KeepsTheScreenAwakeWhileItIsThere) {
  EXPECT_EQ(ScreenSleepTimeout(), kNeverSleeps);
  AddTemplate("scenes/Empty", "<Object/>");
  for (const char* scene : {"MainScene", "Empty"}) {
    world.GetStage().LoadScene(scene);
    Frames(3);
  }
  EXPECT_EQ(ScreenSleepTimeout(), kSystemSleeps);
}

/// While a loading screen is there, it lies over the page's buttons.
TEST_F(MainPage, ComesBackFromEveryLoadingScreen) {
  for (const std::string_view operation :
       {"OnBattleLoading", "OnMirrorLoading", "OnProgressLoading", "OnLoading"}) {
    Press(operation);
    Wait(0.5f);
    Press("OnAlert");
    EXPECT_EQ(Front(), "") << operation << " covers nothing";
    Wait(4);
    Press("OnAlert");
    EXPECT_EQ(Front(), "AlertPopup") << operation << " did not end";
    Page().CloseCurrentPopup();
    Wait(0.3f);
  }
}

}  // namespace
}  // namespace Viza
