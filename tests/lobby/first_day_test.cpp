#include "battle/ui/results/result_screen.h"
#include "fixtures/client_with_bots.h"
#include "fixtures/games_needed_to_unlock.h"
#include "fixtures/in_the_tutorial.h"
#include "lobby/guidance/guide_views.h"
#include "lobby/scene/main_scene.h"
#include "player/guidance/guidance.h"
#include "player/player_data.h"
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
  void RestartGame() {
    m_hints.reset();
    StartProgram();
    SetScreenSize({1080, 1920});
    world->GetStage().LoadScene("HomeScene");
  }
  /// Looks at the screen once and reacts to it.
  void PlayStep() {
    if (HomeLoadingScreen::instance()) return WatchScreen(0.1f);
    if (auto* tutorial = dynamic_cast<TutorialScene*>(GameScene::Instance()))
      return FollowTutorial(*tutorial);
    m_hints.reset();
    if (GameScene::Instance()) return PlayBattle();
    if (const auto* window = FindOnScreen<FocusGuide>()) {
      const Vec2 position = Camera::Main().WorldToViewport(window->Object().WorldPosition());
      WatchScreen(0.5f);
      Touch(position);
    } else if (FindOnScreen<DialogueForm>()) {
      WatchScreen(0.6f);
      Touch({0.5f, 0.5f});
    } else if (FrontPopupName().empty() || FrontPopupName() == "MatchingPopup") {
      WatchScreen(0.2f);
    } else {
      WatchScreen(2);
      if (MainScene* lobby = MainScene::Instance(); lobby && !FrontPopupName().empty())
        lobby->OnEscapeButtonClicked();
    }
  }
  void PlayUntil(const std::function<bool()>& holds) {
    for (const std::int64_t end = now + 400'000; !holds() && now < end;) PlayStep();
    EXPECT_TRUE(holds()) << "still in " << world->GetStage().SceneName() << " at " << FrontPopupName();
  }
  bool IsInScene(std::string_view scene) { return world->GetStage().SceneName() == scene; }
  static std::string FrontPopupName() {
    const BaseScene* scene = Spotlight::sceneCommand();
    const Popup* popup = scene ? scene->GetCurrentPopup() : nullptr;
    return popup ? std::string(ClassName(typeid(*popup))) : "";
  }

  /// Returns `seenPopups` without chests and consecutive repetitions. On some days the calendar's reward is a
  /// chest, and the calendar appears again after it.
  std::vector<std::string> SeenPopupsExceptChests() const {
    std::vector<std::string> others = seenPopups;
    std::erase(others, "ChestUnboxingPopup");
    others.erase(std::ranges::unique(others).begin(), others.end());
    return others;
  }

  std::vector<std::string> seenPopups;  // the popups and dialogues in the lobby, in their order

 private:
  template <class T>
  static T* FindOnScreen() {
    return World::Current().GetStage().Root().GetHereOrBelow<T>();
  }
  void WatchScreen(float seconds) {
    for (int i = 0; i < static_cast<int>(seconds * 50 + 0.5f); ++i) {
      RunFrame();
      if (!MainScene::Instance()) continue;
      const std::string speaker = FindOnScreen<DialogueForm>() ? "Quori" : FrontPopupName();
      if (speaker != m_lastFrontPopup && !speaker.empty()) seenPopups.push_back(speaker);
      m_lastFrontPopup = speaker;
    }
  }
  void Touch(Vec2 viewport) { Drag(viewport, viewport); }
  void Drag(Vec2 from, Vec2 to) {
    NextInput().MouseDown(from * ScreenSize());
    WatchScreen(0.06f);
    if (from != to) {
      NextInput().MouseMove(to * ScreenSize());
      WatchScreen(0.3f);
    }
    NextInput().MouseUp(to * ScreenSize());
    WatchScreen(0.06f);
  }
  void FollowTutorial(TutorialScene& tutorial) {
    if (!m_hints) GuideUI::command = &m_hints.emplace(tutorial);
    if (m_hints->drag) return Drag(m_hints->drag->from, m_hints->drag->to);
    if (m_hints->finger) return Touch(*m_hints->finger);
    m_hints->asksForTouch ? Touch({0.5f, 0.74f}) : WatchScreen(0.1f);
  }
  /// Wins the battle, or leaves its result screen.
  void PlayBattle() {
    WatchScreen(1);
    if (!GameScene::Instance() || !GameScene::Instance()->gameUICanvas) return;
    const SceneObject* next = GetBattleWidget<ResultScreen>().Object().Find("Buttons/Next");
    if (next && next->IsActiveInScene()) return Tap(*next);
    if (GetBattle().GSM->gameStateInfo.waveRound < 1 || GetBattle().GSM->IsEndSquenceState()) return;
    WatchScreen(26);
    GetBattle().Opponent.HP = 0;
    WatchScreen(0.5f);
    if (!GetBattle().GSM->IsEndSquenceState()) GameScene::Instance()->Finish(&GetBattle().Player, false);
  }
  std::optional<HintRecorder> m_hints;
  std::string m_lastFrontPopup;
};

TEST_F(FirstDay, ShowsPopupsInTheExpectedOrder) {
  PlayUntil([this] { return IsInScene("BattleScene"); });
  EXPECT_EQ(seenPopups, (std::vector<std::string>{"NewUserPopup", "Quori", "MatchingPopup"}));
  seenPopups.clear();
  PlayUntil([this] { return IsInScene("MainScene"); });
  for (const std::int64_t end = now + 20'000; now < end;) PlayStep();
  std::vector<std::string> expected{"AttendancePopup"};
  if (GamesNeededToUnlock(SealedContentsTypes::Quest) == 1)
    expected.insert(expected.begin(), "UnsealedEffectPopup");
  EXPECT_EQ(SeenPopupsExceptChests(), expected);

  seenPopups.clear();
  now += 86'400'000;
  RestartGame();
  for (const std::int64_t end = now + 60'000; now < end;) PlayStep();
  EXPECT_EQ(SeenPopupsExceptChests(), (std::vector<std::string>{"AttendancePopup", "InboxPopup"}))
      << "only the daily reward and the league's prize should open on the next day";
  EXPECT_EQ(PlayerData::instance().inbox.unread.size(), 1u);
}

TEST_F(FirstDay, ContinuesAfterARestartAtAnyPoint) {
  for (const std::string_view moment : {"", "NewUserPopup", "Quori"}) {
    SCOPED_TRACE(moment);
    PlayUntil([&] {
      return moment.empty() ? IsInScene("TutorialScene") : !seenPopups.empty() && seenPopups.back() == moment;
    });
    RestartGame();
  }
  PlayUntil([] { return MainScene::Instance() && MainScene::Instance()->CanBeTouched(); });
  for (const std::int64_t end = now + 10'000; now < end;) PlayStep();
  // The player may have to open a reward first, or the guide may start the first duel.
  PlayUntil([] { return MainScene::Instance() && MainScene::Instance()->IsIdle(); });
  MainScene::Instance()->PlayBattle();
  PlayUntil([this] { return IsInScene("BattleScene"); });
  RestartGame();
  PlayUntil([this] { return IsInScene("MainScene"); });
}

}  // namespace
}  // namespace Viza
