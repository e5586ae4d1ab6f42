#include <random>

#include "battle/ui/hand/summon_button.h"
#include "core/popups/yes_no_popup.h"
#include "engine/device/screen.h"
#include "engine/draw/label.h"
#include "fixtures/in_the_tutorial.h"
#include "rules/constants/battle.h"
#include "rules/towers/viza_type.h"
#include "texts/enum_texts.h"
#include "texts/tuto_text_key.h"

namespace Viza {
namespace {

TEST_F(InTheTutorial, FollowingTheHintsShowsAllTexts) {
  while (!IsOver() && elapsedSeconds < 600) FollowHint();
  EXPECT_GT(elapsedSeconds, 90);
  EXPECT_LT(elapsedSeconds, 180);
  std::vector<std::string> all;
  for (const auto& key : kValues<TutoTextKey>)
    if (key.value != TutoTextKey::tutorialTexts_1_30)  // shown at the top of the screen, not in a dialogue
      all.emplace_back(Texts::GetTutorialText(key.value));
  EXPECT_EQ(hints->allLines, all);
}

TEST_F(InTheTutorial, OnlyTheDieThatTheHandShowsCanBeDragged) {
  const auto countDice = [this] { return OwnSide().VizaField.GetTotalVizaCount(); };
  while (!IsOver() && elapsedSeconds < 600) {
    if (!hints->drag) {
      FollowHint();
      continue;
    }
    const HintRecorder::Drag hint = *hints->drag;
    const int before = countDice();
    Drag(hint.to, hint.from);
    EXPECT_EQ(countDice(), before);
    Drag(hint.from, hint.to);
    EXPECT_EQ(countDice(), before - 1);
    Wait(0.5f);  // for the next hint
  }
  EXPECT_TRUE(IsOver());
}

TEST_F(InTheTutorial, PowerUpsDontStrengthenTheOpponent) {
  while (OwnSide().GetVizaPowerUp(VizaType::Wind) < 3 && elapsedSeconds < 600) FollowHint();
  Wait(1);
  EXPECT_EQ(scene->battle->Opponent.GetVizaPowerUp(VizaType::Wind), 1);
}

TEST_F(InTheTutorial, ShowsTheNameOfTheOpponentsKing) {
  std::vector<Label*> labels;
  scene->Object().CollectHereAndBelow(labels, false);
  const std::string name(Texts::GetKingTextInfo(scene->battle->Opponent.KingType).name);
  EXPECT_TRUE(std::ranges::any_of(
      labels, [&](const Label* label) { return label->text.GetDisplayedText() == name; }));
}

TEST_F(InTheTutorial, WaitsForAnIdlePlayer) {
  Wait(300);
  EXPECT_EQ(OwnSide().HP, Constants::initialPlayerHP);
  EXPECT_EQ(hints->text, Texts::GetTutorialText(TutoTextKey::tutorialTexts_1_20));
  bool isSleepAllowed = false;
  SetDesktop({.setSleepAllowed = [&](bool allowed) { isSleepAllowed = allowed; }});
  ReportWindowState({.isVisible = true, .hasFocus = false});
  EXPECT_TRUE(isSleepAllowed) << "the screen may turn off, because nothing happens";
  SetDesktop({});
}

TEST_F(InTheTutorial, PointsAtTheSameElementInAResizedWindow) {
  while (!hints->finger && elapsedSeconds < 100) FollowHint();
  const SceneObject& button = scene->Object().GetHereOrBelow<SummonButton>()->Object();
  for (const bool rests : {false, true}) {
    if (rests) scene->ShowQuitPopup();
    for (const Vec2 window : {Vec2{1920, 1080}, Vec2{300, 1200}, Vec2{1080, 1920}}) {
      SetScreenSize(window);
      Wait(2 * kFrameSeconds);
      const Vec2 tip = Camera::Main().ScreenToWorld(*hints->finger * window);
      EXPECT_TRUE(button.LocalBox().Contains(button.ToWorld().Inverse() * tip)) << window.x;
    }
  }
}

TEST_F(InTheTutorial, CanBeSkipped) {
  Touch({0.5f, 0.57f});
  auto* popup = dynamic_cast<YesNoPopup*>(scene->GetCurrentPopup());
  ASSERT_TRUE(popup);
  Wait(1);
  popup->OnYes();
  EXPECT_TRUE(IsOver());
}

TEST_F(InTheTutorial, IgnoresTouchesMeantForAPopup) {
  while (!hints->asksForTouch && elapsedSeconds < 100) FollowHint();
  const std::string text = hints->text;
  scene->ShowQuitPopup();
  Wait(1);
  Touch({0.5f, 0.9f});
  Wait(1);
  EXPECT_EQ(hints->text, text) << "the touch was meant for the popup";
  scene->CloseCurrentPopup();
  Wait(1);
  NextInput().MouseDown(ScreenSize() * 0.5f);
  world.RunFrame(0.005f);  // too short for a fixed step
  Wait(1);
  EXPECT_NE(hints->text, text);
}

TEST_F(InTheTutorial, PausesWhileTheQuitPopupIsOpen) {
  while (hints->text != Texts::GetTutorialText(TutoTextKey::tutorialTexts_1_120) && elapsedSeconds < 100)
    FollowHint();
  const auto monsters = [this] {
    float way = 0;
    for (const auto& monster : OwnSide().MonsterManager.Monsters()) way += monster->distance;
    return way;
  };
  scene->ShowQuitPopup();
  Wait(0.2f);
  const float before = monsters();
  Wait(30);
  EXPECT_EQ(monsters(), before);
  EXPECT_EQ(hints->text, Texts::GetTutorialText(TutoTextKey::tutorialTexts_1_120));
  scene->CloseCurrentPopup();
  Wait(1);
  EXPECT_NE(monsters(), before);
}

constexpr const char* kPuzzle = R"(<Object component="Timeline"><TimelineStep><VizaLevelClip
  condition-success="0 1 Wind 2" condition-empty-fail="0 1" next-step="MergedAll"
  viza-infos="0 0 Fire 1, 0 1 Fire 1 0.5"/></TimelineStep></Object>)";

TEST_F(InTheTutorial, RepeatsAPuzzleUntilItIsSolved) {
  Wait(1);
  AddTemplate("Puzzle", kPuzzle);
  auto& puzzle = *Instantiate("Puzzle", &scene->Object()).Get<Timeline>();
  puzzle.Evaluate();
  Wait(0.1f);
  VizaField& field = OwnSide().VizaField;
  const auto isOnBoard = [&](VizaType type, int pips) {
    const NormalTowerBase* tower = field.GetNormalTowerFromSlot({0, 1});
    return tower && tower->vizaType == type && tower->dotCount == pips;
  };
  EXPECT_TRUE(field.GetNormalTowerFromSlot({0, 0}));
  EXPECT_FALSE(isOnBoard(VizaType::Fire, 1));  // the second die appears later
  Wait(0.7f);
  EXPECT_TRUE(isOnBoard(VizaType::Fire, 1));

  field.RemoveNormalTower({0, 1}, VizaCreationType::Merge);  // a wrong merge
  Wait(0.8f);
  EXPECT_TRUE(isOnBoard(VizaType::Fire, 1));
  EXPECT_FALSE(TutorialStateMachine::Instance()->HasReached(TutorialStep::MergedAll));

  field.RemoveNormalTower({0, 1}, VizaCreationType::Merge);
  field.PlaceNormalTower({0, 1}, VizaType::Wind, 2, VizaCreationType::Merge);
  Wait(0.3f);
  EXPECT_TRUE(TutorialStateMachine::Instance()->HasReached(TutorialStep::MergedAll));
}

/// A player who does random things, and sometimes what the hints show. In the end they only follow the hints.
class RandomPlayer : public InTheTutorial, public ::testing::WithParamInterface<int> {
 protected:
  int RandomBelow(int count) { return static_cast<int>(m_random() % static_cast<unsigned>(count)); }
  float RandomFraction() { return static_cast<float>(RandomBelow(1000)) / 1000; }
  Vec2 RandomSlotPosition() {
    return PositionOf("Slot " + std::to_string(RandomBelow(3)) + " " + std::to_string(RandomBelow(5)));
  }

  void DoSomethingRandom() {
    switch (RandomBelow(5)) {
      case 0:
        return Wait(5 * RandomFraction());
      case 1: {
        const Vec2 button =
            PositionOf(RandomBelow(3) > 0 ? "Summon" : "Card " + std::to_string(RandomBelow(5)));
        for (int times = RandomBelow(8); times >= 0; --times) Touch(button);
        return;
      }
      case 2:
        return Drag(RandomSlotPosition(), RandomSlotPosition());
      case 3:
        return hints->drag ? Drag(hints->drag->from, hints->drag->to) : void();
      default:
        return Touch({RandomFraction(), 0.5f * RandomFraction()});  // below the button for leaving
    }
  }

 private:
  std::mt19937 m_random{static_cast<unsigned>(GetParam())};
};

TEST_P(RandomPlayer, CanFinishTheTutorial) {
  const float secondsOfRandomPlay = 60 * RandomFraction(), hintChance = RandomFraction() / 2;
  while (!IsOver() && elapsedSeconds < 400)
    elapsedSeconds > secondsOfRandomPlay || RandomFraction() < hintChance ? FollowHint()
                                                                          : DoSomethingRandom();
  EXPECT_TRUE(IsOver()) << "stuck at " << scene->battle->GSM->gameStateInfo.currentStateProgress << ": "
                        << hints->text;
  EXPECT_EQ(OwnSide().HP, Constants::initialPlayerHP);
}

/// Returns the number of random players to test. Set TUTORIAL_PLAYERS=100 to test more of them.
int RandomPlayerCount() {
  const char* count = std::getenv("TUTORIAL_PLAYERS");
  return count ? std::atoi(count) : 15;
}
INSTANTIATE_TEST_SUITE_P(Each, RandomPlayer, ::testing::Range(0, RandomPlayerCount()));

}  // namespace
}  // namespace Viza
