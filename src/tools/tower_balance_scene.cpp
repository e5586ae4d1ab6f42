#include "battle/scene/game_scene.h"
#include "bots/balance/tower_balance.h"
#include "bots/balance/tower_balance_state_machine.h"
#include "core/popups/alert_popup.h"
#include "engine/device/whole_file.h"
#include "engine/format.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "rules/towers/viza_type.h"
#include "start/loader.h"

namespace Viza {

static PerWorld<std::size_t> s_testIndex;

/// Runs the damage tests of tower_balance_config.json one after the other, in real time. Developers can see
/// here why a tower does little damage. Each test has its own battle.
class TowerBalanceScene : public GameScene {
 public:
  void OnCreated() override {
    if (!Loader::Loaded()) Instantiate("loader");
    GameScene::OnCreated();
  }
  void OnStarted() override {
    GameScene::OnStarted();
    if (!m_configError.empty()) return ShowConfigError();
    StartRoutine(TestTowers());
  }
  void ShowSurrenderPopup() override { LeaveGame(); }
  void LeaveGame() override { World::Current().GetStage().Quit(); }

 protected:
  std::unique_ptr<Battle> CreateBattle() override {
    LoadConfig();
    return MakeTestBattle(m_tests[s_testIndex]);
  }

 private:
  void LoadConfig();
  Routine TestTowers();
  void ShowConfigError() {
    OpenPopup<AlertPopup>([this](AlertPopup& popup) {
      popup.SetTitle("Fail To Load Config");
      popup.SetText(m_configError, false);
      popup.onClose.Add(this, &TowerBalanceScene::LeaveGame);
    });
  }
  void TogglePause() {
    auto& machine = dynamic_cast<TowerBalanceStateMachine&>(*battle->GSM);
    machine.towerBalancePause() ? machine.Unpause() : machine.Pause();
  }

  TowerBalanceConfig towerBalanceConfig;
  std::vector<TowerTest> m_tests;
  std::string m_configError;  // what is wrong in the configuration file
  COMPONENT(TowerBalanceScene, GameScene, TogglePause)
};
REGISTER_COMPONENT(TowerBalanceScene);

void TowerBalanceScene::LoadConfig() {
  const std::string path = "tower_balance_config.json";  // in the working directory
  Log("Config : " + path);
  try {
    if (const auto text = ReadWholeFile(path))
      towerBalanceConfig = TowerBalanceConfig::GetConfig(*text, path);
  } catch (const std::exception& error) {
    m_configError = error.what();
  }
  for (const int critical : towerBalanceConfig.criticals)
    for (const TowerTest& test : MakeTests(towerBalanceConfig, critical)) m_tests.push_back(test);
  if (m_tests.empty()) m_tests = {{.tower = {.tower = VizaType::Fire}}};  // an example
  // The file may have become shorter since the last test.
  s_testIndex = std::min(*s_testIndex, m_tests.size() - 1);
}

/// Runs the current test, then opens the next one or quits. Waits in steps of the battle instead of seconds,
/// because the battle can be paused.
Routine TowerBalanceScene::TestTowers() {
  const auto after = [this](float seconds) {
    return Until{[this, end = battle->GSM->tick + battle->SecondsToTicks(seconds)] {
      return battle->GSM->tick >= end;
    }};
  };
  const TowerTest test = m_tests[s_testIndex];
  co_await Until{[this] { return battle->GSM->Is(GameState::TowerBalance_Progress); }};
  co_await after(SecondsUntilMonsters(test));
  PlaceTestTowers(*battle, test);
  co_await after(kSecondsUntilHits);
  const float seconds = StartMeasurement(*battle, test, towerBalanceConfig);
  co_await after(seconds);
  Log(Format("[{0}, {1}, {2}] {3} dot x {4} : {5}", test.classLevel, test.powerUp, test.tower.tower, test.dot,
             test.count, ToText(FinishMeasurement(*battle, test, seconds), "0.###")));
  if (++*s_testIndex == m_tests.size()) co_return LeaveGame();
  World::Current().GetStage().LoadScene("TowerBalanceScene");
}

}  // namespace Viza
