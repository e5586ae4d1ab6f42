/*
 * Opens popups in a small scene and checks how they stack, darken the scene, react to touches and
 * get reused. Closed popups return to a pool after some frames, so many tests wait for about 20
 * frames and then make sure that they got the same object back; nothing of its earlier use may
 * remain. Taps go through the simulated input, while direct calls such as OnYes skip it. Popups
 * also ignore taps for a while after they appear or come to the front, which explains other waits.
 */
#include "core/popups/alert_popup.h"
#include "core/popups/popup_back_cover.h"
#include "core/popups/spinner_popup.h"
#include "core/popups/use_dia_popup.h"
#include "core/popups/yes_no_popup.h"
#include "core/sound/sound_manager.h"
#include "engine/draw/camera.h"
#include "engine/draw/canvas_group.h"
#include "engine/ui/button.h"
#include "engine/ui/input.h"
#include "engine/ui/selection.h"
#include "engine/ui/text_field.h"
#include "fixtures/one_scene.h"
#include "popups/clans/create_clan_popup.h"
#include "popups/progression/chest_result_popup.h"
#include "popups/progression/single_unboxing_popup.h"
#include "rules/towers/viza_type.h"
#include "widgets/cards/result_card.h"

namespace Viza {
namespace {

class Popups : public OneScene {
 protected:
  // Covers are listed too, so each popup with a cover takes two orders. Two popups opened one
  // after the other give 8, 7, 6, 5.
  std::vector<int> OrdersOfOpenPopups() {
    std::vector<int> orders;
    for (PopupComponent* popup : Scene().GetPoups<PopupComponent>()) orders.push_back(popup->GetOrder());
    return orders;  // the front one first
  }
  /// Returns how much the covers darken the scene below them; 1 is black.
  float Darkness() {
    std::vector<PopupBackCover*> covers;
    Scene().Object().CollectHereAndBelow(covers);
    float light = 1;
    // Each cover lets a part of the light through, so the parts are multiplied: two covers with an
    // alpha of 0.5 leave 0.25 of the light, which is a darkness of 0.75.
    for (const PopupBackCover* cover : covers) light *= 1 - cover->Object().Get<Image>()->colour.a;
    return 1 - light;
  }
};

TEST_F(Popups, AppearAboveEarlierPopupsAndTheirCovers) {
  Scene().OpenPopup<AlertPopup>();
  Scene().OpenPopup<YesNoPopup>();
  EXPECT_EQ(OrdersOfOpenPopups(), (std::vector{8, 7, 6, 5}));
  Scene().CloseCurrentPopup();
  // An explicit order lifts the popup and its cover to 20 and 21. The next popup continues above
  // the highest one, at 22 and 23, and not after the 6 of the first.
  Scene().OpenPopup<AlertPopup>({}, 20);
  Scene().OpenPopup<YesNoPopup>();
  EXPECT_EQ(OrdersOfOpenPopups(), (std::vector{23, 22, 21, 20, 6, 5}));
  Scene().CloseAllPopups();
  EXPECT_EQ(OrdersOfOpenPopups(), std::vector<int>());
}

TEST_F(Popups, ATouchOutsideClosesTheFrontOne) {
  auto& popup = Scene().OpenPopup<AlertPopup>([](AlertPopup& opened) { opened.OnlyButtonClosable = false; });
  RunFrames(20);
  Tap(ScreenSize() * Vec2{0.5f, 0.58f});  // on the popup
  EXPECT_EQ(Scene().GetCurrentPopup(), &popup);
  Tap(ScreenSize() * Vec2{0.5f, 0.05f});  // on the cover
  EXPECT_EQ(Scene().GetCurrentPopup(), nullptr);

  Scene().OpenPopup<AlertPopup>([](AlertPopup& opened) { opened.OnlyButtonClosable = true; });
  RunFrames(20);
  Tap(ScreenSize() * Vec2{0.5f, 0.05f});
  EXPECT_NE(Scene().GetCurrentPopup(), nullptr);
}

/// A player who taps outside the popup to close the keyboard must not lose their text.
TEST_F(Popups, TapsOutsideFirstEndTyping) {
  auto& popup = Scene().OpenPopup<CreateClanPopup>();
  RunFrames(20);
  Tap(popup.Object().GetHereOrBelow<TextField>()->Object());
  NextInput().TypeText("Night Watch");
  RunFrames();
  Tap(ScreenSize() * Vec2{0.5f, 0.05f});
  EXPECT_EQ(Scene().GetCurrentPopup(), &popup);
  EXPECT_EQ(popup.Object().GetHereOrBelow<TextField>()->Text(), "Night Watch");
  EXPECT_FALSE(TextField::EditedField());
  // No field is being edited any more, so the same tap now closes the popup.
  Tap(ScreenSize() * Vec2{0.5f, 0.05f});
  EXPECT_EQ(Scene().GetCurrentPopup(), nullptr);
}

TEST_F(Popups, ATouchOutsidePlaysOneSound) {
  Scene().OpenPopup<AlertPopup>([](AlertPopup& opened) { opened.OnlyButtonClosable = false; });
  RunFrames(200);  // waits until the opening sound has ended
  const auto sounds = [] {
    std::vector<SoundSource*> all;
    SoundManager::instance()->Object().CollectHereAndBelow(all);
    return std::ranges::count_if(all, &SoundSource::IsPlaying);
  };
  // Starts from silence, so that the one sound counted below must come from the tap.
  ASSERT_EQ(sounds(), 0);
  Tap(ScreenSize() * Vec2{0.5f, 0.05f});
  EXPECT_EQ(sounds(), 1);
}

TEST_F(Popups, FullScreenPopupsDisableTheSceneCanvas) {
  const Canvas& canvas = *Scene().Object().Find("Canvas")->Get<Canvas>();
  auto& popup = Scene().OpenPopup<SingleUnboxingPopup>();
  // The canvas is switched off as soon as the popup opens, before any frame has run.
  EXPECT_FALSE(canvas.IsEnabled());
  RunFrames(20);
  Tap(popup.Object().GetHereOrBelow<Button>()->Object());
  EXPECT_FALSE(Scene().GetCurrentPopup()) << "the popup itself should still react";
  EXPECT_TRUE(canvas.IsEnabled());
}

TEST_F(Popups, ReusedPopupsForgetEarlierListeners) {
  int closed = 0, yes = 0;
  const auto open = [&]() -> YesNoPopup& { return Scene().OpenPopup<YesNoPopup>(); };
  YesNoPopup& first = open();
  first.onYes.Add(&first, [&] { ++yes; });
  first.onClose.Add(&first, [&] {
    ++closed;
    first.Close();  // ignored, as it is already closed
    Scene().OpenPopup<AlertPopup>();
  });
  // Calls the onYes listener and then closes the popup, which calls the onClose listener: 1 + 1 =
  // 2. If the nested Close were not ignored, closed would be counted again.
  first.OnYes();
  EXPECT_EQ(closed + yes, 2);
  EXPECT_TRUE(dynamic_cast<AlertPopup*>(Scene().GetCurrentPopup()))
      << "a popup that is opened while another one closes should be in front";
  Scene().CloseAllPopups();

  RunFrames(20);  // waits until the popup can be reused from its pool
  YesNoPopup& second = open();
  // Without this check, a new object would pass the test too, as it has no earlier listeners.
  EXPECT_EQ(&second, &first);
  second.OnYes();
  EXPECT_EQ(closed + yes, 2);
}

TEST_F(Popups, ReusedPopupsForgetEarlierActions) {
  int bought = 0, confirmed = 0;
  UseDiaPopup& first = Scene().OpenPopup<UseDiaPopup>();
  first.onYes.Add(&first, [&] { ++bought; });
  // Closes the popup without an answer, so its onYes listener is still unused when the popup goes
  // back to the pool.
  first.OnCloseButtonPressed();
  AlertPopup& alert = Scene().OpenPopup<AlertPopup>();
  alert.SetConfirmButton("again", [&] { ++confirmed; });
  alert.Close();
  RunFrames(20);
  UseDiaPopup& second = Scene().OpenPopup<UseDiaPopup>();
  ASSERT_EQ(&second, &first);
  second.OnYes();
  // This alert has no action of its own, so pressing its button must not run the one named
  // "again".
  Scene().OpenPopup<AlertPopup>().OnButtonPressed();
  EXPECT_EQ(bought + confirmed, 0) << "the actions belong to earlier questions and must not run";
}

TEST_F(Popups, IgnoreQuickTapsAfterAppearing) {
  std::vector<int> confirmed;
  const auto ask = [&](int number) {
    Scene().OpenPopup<AlertPopup>([&](AlertPopup& popup) {
      // The number is copied, because the button is pressed after ask has returned.
      popup.SetConfirmButton("Pay", [&, number] {
        confirmed.push_back(number);
        popup.Close();
      });
    });
  };
  ask(1);
  RunFrames(20);  // waits until the popup has its full size
  SceneObject& button = Scene().GetCurrentPopup()->Object().GetHereOrBelow<Button>()->Object();
  // Both alerts have their button in the same place, so taps here hit whichever of them is in
  // front.
  const Vec2 place = Camera::Main().WorldToScreen(button.WorldPosition());
  ask(2);
  const auto tapQuickly = [&] {
    for (int i = 0; i < 12; ++i) {  // taps for longer than a popup takes to open, or to close
      NextInput().MouseDown(place);
      NextInput().MouseUp(place);
      RunFrames();
    }
  };
  tapQuickly();
  EXPECT_EQ(confirmed, std::vector<int>())
      << "the player can't have read the new popup yet, so it must ignore these taps";
  RunFrames(20);
  tapQuickly();
  // A dozen taps confirm the front popup once. The rest of them must not reach popup 1, which has
  // just come to the front.
  EXPECT_EQ(confirmed, std::vector{2});
  RunFrames(20);
  tapQuickly();
  EXPECT_EQ(confirmed, (std::vector{2, 1}));
}

/// A player may tap twice to close a popup. The second tap must not close the one below it.
TEST_F(Popups, IgnoreASecondTapWhenTheFrontPopupCloses) {
  int closed = 0;
  const auto open = [&] {
    Scene().OpenPopup<AlertPopup>([&](AlertPopup& popup) { popup.onClose.Add(&popup, [&] { ++closed; }); });
  };
  open();
  open();
  RunFrames(30);
  SceneObject& button = Scene().GetCurrentPopup()->Object().GetHereOrBelow<Button>()->Object();
  const Vec2 place = Camera::Main().WorldToScreen(button.WorldPosition());
  // The first tap closes the front popup. The second one, 20 frames later, is still too early for
  // the popup below, so the count stays at 1 until the third.
  for (const int count : {1, 1, 2}) {
    Tap(place);
    RunFrames(20);
    EXPECT_EQ(closed, count);
  }
}

TEST_F(Popups, SpinnersAppearOnlyDuringLongWaits) {
  const auto hideSpinner = ShowSpinner();
  const Popup& spinner = *Scene().GetCurrentPopup();
  // After 9 frames the spinner is open but fully transparent; after 24 it is fully visible.
  RunFrames(9);
  EXPECT_EQ(Darkness(), 0) << "a short wait must not darken the screen";
  EXPECT_EQ(spinner.Object().GetHereOrBelow<CanvasGroup>()->alpha, 0);
  RunFrames(15);
  EXPECT_GT(Darkness(), 0.8f);
  EXPECT_EQ(spinner.Object().GetHereOrBelow<CanvasGroup>()->alpha, 1);
  hideSpinner();
  RunFrames(20);
  EXPECT_EQ(Darkness(), 0);
}

TEST_F(Popups, SceneStaysDarkBetweenTwoPopups) {
  Scene().OpenPopup<AlertPopup>();
  RunFrames(20);
  const float dark = Darkness();
  Scene().CloseCurrentPopup();
  // Leaves a short gap in which the cover of the closed popup is still fading.
  RunFrames(3);
  Scene().OpenPopup<YesNoPopup>();
  // Checks before every frame, because the light could flash briefly while one cover fades out and
  // the other fades in.
  for (int i = 0; i < 10; ++i, RunFrames()) EXPECT_GT(Darkness(), dark * 0.9f);
  Scene().CloseCurrentPopup();
  RunFrames(20);
  EXPECT_EQ(Darkness(), 0);
}

TEST_F(Popups, FullScreenPopupsLeaveNoDarkCover) {
  Scene().OpenPopup<SingleUnboxingPopup>();
  RunFrames(20);
  Scene().CloseCurrentPopup();
  // A cover that appears just for a moment during the closing would be missed by a single check at
  // the end.
  for (int i = 0; i < 20; ++i, RunFrames()) EXPECT_EQ(Darkness(), 0);
}

TEST_F(Popups, ClosingCancelsPendingSteps) {
  const auto open = [&](std::vector<AddedTower> towers) -> ChestResultPopup& {
    // The setup runs before OpenPopup returns, so the towers can be captured by reference and
    // moved from.
    return Scene().OpenPopup<ChestResultPopup>(
        [&](ChestResultPopup& popup) { popup.SetContent({.towers = std::move(towers)}); });
  };
  ChestResultPopup& first = open({{VizaType::Fire, 1}, {VizaType::Wind, 1}, {VizaType::Sniper, 1}});
  // Closes the popup before its cards have appeared. If those steps survived, they would add cards
  // to the popup when it is reused.
  first.Close();
  RunFrames(15);
  ChestResultPopup& second = open({{VizaType::Fire, 1}});
  ASSERT_EQ(&first, &second);
  RunFrames(60);
  std::vector<ResultCard*> cards;
  second.Object().CollectHereAndBelow(cards);
  EXPECT_EQ(cards.size(), 1u);
}

TEST_F(Popups, MayCloseThemselvesWhileTheyAreSetUp) {
  Scene().OpenPopup<AlertPopup>([](AlertPopup& popup) { popup.Close(); });
  EXPECT_EQ(Scene().GetCurrentPopup(), nullptr);
}

std::string LabelText(const Popup& popup, std::size_t label) {
  std::vector<Label*> labels;
  popup.Object().CollectHereAndBelow(labels);
  // An index that is too high throws an exception, so a changed layout fails the test instead of
  // reading beyond the list.
  return labels.at(label)->text.GetDisplayedText();
}

TEST_F(Popups, DialogsShowTheirTextsAndRunActions) {
  auto& alert = Scene().OpenPopup<AlertPopup>([](AlertPopup& popup) {
    // With false, the tags are shown as they are instead of formatting the title.
    popup.SetTitle("<b>banned</b>", false);
    popup.SetText("body");
  });
  EXPECT_EQ(LabelText(alert, 0), "<b>banned</b>");
  EXPECT_EQ(LabelText(alert, 2), "Confirm");
  int confirmed = 0;
  alert.SetConfirmButton("Go", [&] { ++confirmed; });
  alert.OnButtonPressed();
  alert.OnButtonPressed();
  EXPECT_EQ(confirmed, 2);
  EXPECT_EQ(Scene().GetCurrentPopup(), &alert)
      << "the popup should stay open, because the button's action decides what follows";

  int paid = 0;
  Scene().OpenDiamondUsePopup("Pay {0}?", 30, [&] { ++paid; });
  // The cast to a reference throws an exception if another kind of popup is in front.
  auto& diamonds = dynamic_cast<UseDiaPopup&>(*Scene().GetCurrentPopup());
  EXPECT_EQ(LabelText(diamonds, 1), "Pay 30?");
  diamonds.OnYes();
  EXPECT_EQ(paid, 1);
}

TEST_F(Popups, EscapeIsPassedToTheScene) {
  NextInput().escapeReleased = true;
  RunFrames(2);
  EXPECT_EQ(Scene().escapeCount, 1);
}

}  // namespace
}  // namespace Viza
