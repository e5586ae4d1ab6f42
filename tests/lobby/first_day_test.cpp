#include "battle/ui/results/result_screen.h"
#include "fixtures/client_with_bots.h"
#include "fixtures/games_to_open.h"
#include "fixtures/in_the_tutorial.h"
#include "lobby/frame/main_scene.h"
#include "lobby/guidance/guide_views.h"
#include "player/guidance/guidance.h"
#include "tutorial/forms.h"

namespace Viza {
namespace {

/// A player who starts the game for the first time and does what the screen shows.
class FirstDay : public ClientWithBots {
 protected:
  FirstDay() {
    showsTutorial = true;
    SetScreenSize({1080, 1920});
    world->GetStage().LoadScene("HomeScene");
  }
  void StartAgain() {
    m_hints.reset();
    Open();
    SetScreenSize({1080, 1920});
    world->GetStage().LoadScene("HomeScene");
  }
  /// Looks at the screen once and reacts to it.
  void Live() {
    if (HomeLoadingScreen::instance()) return See(0.1f);
    if (auto* tutorial = dynamic_cast<TutorialScene*>(GameScene::Instance())) return Learn(*tutorial);
    m_hints.reset();
    if (GameScene::Instance()) return Fight();
    if (const auto* window = Shown<FocusGuide>()) {
      const Vec2 place = Camera::Main().WorldToViewport(window->Object().WorldPosition());
      See(0.5f);
      Touch(place);
    } else if (Shown<DialogueForm>()) {
      See(0.6f);
      Touch({0.5f, 0.5f});
    } else if (Front().empty() || Front() == "MatchingPopup") {
      See(0.2f);
    } else {
      See(2);
      if (MainScene* lobby = MainScene::Instance(); lobby && !Front().empty()) lobby->OnEscapeButtonClicked();
    }
  }
  void LiveUntil(const std::function<bool()>& holds) {
    for (const std::int64_t end = now + 400'000; !holds() && now < end;) Live();
    EXPECT_TRUE(holds()) << "still in " << world->GetStage().SceneName() << " at " << Front();
  }
  bool IsIn(std::string_view scene) { return world->GetStage().SceneName() == scene; }
  static std::string Front() {
    const BaseScene* scene = Spotlight::sceneCommand();
    const Popup* popup = scene ? scene->GetCurrentPopup() : nullptr;
    return popup ? std::string(ClassName(typeid(*popup))) : "";
  }

  /// Returns `seen` without chests and consecutive repetitions. On some days the calendar's reward is a
  /// chest, and the calendar appears again after it.
  std::vector<std::string> WithoutGifts() const {
    std::vector<std::string> others = seen;
    std::erase(others, "ChestUnboxingPopup");
    others.erase(std::ranges::unique(others).begin(), others.end());
    return others;
  }

  std::vector<std::string> seen;  // the popups and dialogues in the lobby, in their order

 private:
  template <class T>
  static T* Shown() {
    return World::Current().GetStage().Root().GetBelow<T>();
  }
  void See(float seconds) {
    for (int i = 0; i < static_cast<int>(seconds * 50 + 0.5f); ++i) {
      Turn();
      if (!MainScene::Instance()) continue;
      const std::string speaker = Shown<DialogueForm>() ? "Quori" : Front();
      if (speaker != m_speaker && !speaker.empty()) seen.push_back(speaker);
      m_speaker = speaker;
    }
  }
  void Touch(Vec2 viewport) { Drag(viewport, viewport); }
  void Drag(Vec2 from, Vec2 to) {
    NextInput().MouseDown(from * ScreenSize());
    See(0.06f);
    if (from != to) {
      NextInput().MouseMove(to * ScreenSize());
      See(0.3f);
    }
    NextInput().MouseUp(to * ScreenSize());
    See(0.06f);
  }
  void Learn(TutorialScene& tutorial) {
    if (!m_hints) GuideUI::command = &m_hints.emplace(tutorial);
    if (m_hints->drag) return Drag(m_hints->drag->from, m_hints->drag->to);
    if (m_hints->finger) return Touch(*m_hints->finger);
    m_hints->isTouchAsked ? Touch({0.5f, 0.74f}) : See(0.1f);
  }
  /// Wins the battle, or leaves its result screen.
  void Fight() {
    See(1);
    if (!GameScene::Instance() || !GameScene::Instance()->gameUICanvas) return;
    const SceneObject* next = The<ResultScreen>().Object().Find("Buttons/Next");
    if (next && next->ActiveInScene()) return Tap(*next);
    if (GetBattle().GSM->gameStateInfo.waveRound < 1 || GetBattle().GSM->IsEndSquenceState()) return;
    See(26);
    GetBattle().Opponent.HP = 0;
    See(0.5f);
    if (!GetBattle().GSM->IsEndSquenceState()) GameScene::Instance()->Finish(&GetBattle().Player, false);
  }
  std::optional<Hints> m_hints;
  std::string m_speaker;
};

TEST_F(FirstDay, ShowsPopupsInTheExpectedOrder) {
  LiveUntil([this] { return IsIn("BattleScene"); });
  EXPECT_EQ(seen, (std::vector<std::string>{"NewUserPopup", "Quori", "MatchingPopup"}));
  seen.clear();
  LiveUntil([this] { return IsIn("MainScene"); });
  for (const std::int64_t end = now + 20'000; now < end;) Live();
  std::vector<std::string> expected{"AttendancePopup"};
  if (GamesToOpen(SealedContentsTypes::Quest) == 1) expected.insert(expected.begin(), "UnsealedEffectPopup");
  EXPECT_EQ(WithoutGifts(), expected);

  seen.clear();
  now += 86'400'000;
  StartAgain();
  for (const std::int64_t end = now + 20'000; now < end;) Live();
  EXPECT_EQ(WithoutGifts(), std::vector<std::string>{"AttendancePopup"})
      << "only the daily reward should open on the next day";
}

TEST_F(FirstDay, ContinuesAfterARestartAtAnyPoint) {
  for (const std::string_view moment : {"", "NewUserPopup", "Quori"}) {
    SCOPED_TRACE(moment);
    LiveUntil(
        [&] { return moment.empty() ? IsIn("TutorialScene") : !seen.empty() && seen.back() == moment; });
    StartAgain();
  }
  LiveUntil([] { return MainScene::Instance() && MainScene::Instance()->CanBeTouched(); });
  for (const std::int64_t end = now + 10'000; now < end;) Live();
  // The player may have to open a reward first, or the guide may start the first duel.
  LiveUntil([] { return MainScene::Instance() && MainScene::Instance()->IsIdle(); });
  MainScene::Instance()->PlayBattle();
  LiveUntil([this] { return IsIn("BattleScene"); });
  StartAgain();
  LiveUntil([this] { return IsIn("MainScene"); });
}

}  // namespace
}  // namespace Viza
