#include "battle/scene/game_scene.h"
#include "bots/balance/tower_balance.h"
#include "bots/balance/tower_balance_state_machine.h"
#include "engine/device/application.h"
#include "engine/device/whole_file.h"
#include "engine/format.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "start/loader.h"

namespace Viza {

static PerWorld<std::size_t> s_test;  // the one that is shown

/// What a balance run measures, one test after the other, in the time that it takes: a developer sees why a
/// tower does so little. Each test has a battle of its own.
class TowerBalanceScene : public GameScene {
 public:
  void OnCreated() override {
    if (!Loader::Loaded()) Instantiate("loader");
    GameScene::OnCreated();
  }
  void OnStarted() override {
    GameScene::OnStarted();
    Start(TestTowers());
  }
  void ShowSurrenderPopup() override { LeaveGame(); }
  void LeaveGame() override { World::Current().GetStage().Quit(); }

 protected:
  std::unique_ptr<Viza::Battle> NewBattle() override {
    LoadConfig();
    return MakeTestBattle(m_tests[s_test]);
  }

 private:
  void LoadConfig();
  Routine TestTowers();
  void TogglePause() {
    auto& machine = dynamic_cast<TowerBalanceStateMachine&>(*Battle->GSM);
    machine.towerBalancePause() ? machine.Unpause() : machine.Pause();
  }

  TowerBalanceConfig towerBalanceConfig;
  std::vector<TowerTest> m_tests;
  COMPONENT(TowerBalanceScene, GameScene, TogglePause)
};
REGISTER_COMPONENT(TowerBalanceScene);

void TowerBalanceScene::LoadConfig() {
  const std::string path = ArgumentAfter("-config").value_or("tower_balance_config.json");
  Log("Config : " + path);
  if (const auto config = TowerBalanceConfig::GetConfig(ReadWholeFile(path).value_or("")))
    towerBalanceConfig = *config;
  else
    LogError("Fail To Load Config(" + path + ")");
  if (towerBalanceConfig.towers.empty()) towerBalanceConfig.towers = {{.tower = VizaType::Fire}};
  for (const int critical : towerBalanceConfig.criticals)
    for (const TowerTest& test : TestsOf(towerBalanceConfig, critical)) m_tests.push_back(test);
}

/// Counted in steps of the battle, which may stand still.
Routine TowerBalanceScene::TestTowers() {
  const auto after = [this](float seconds) {
    return Until{
        [this, end = Battle->GSM->tick + Battle->Ticks(seconds)] { return Battle->GSM->tick >= end; }};
  };
  const TowerTest test = m_tests[s_test];
  co_await Until{[this] { return Battle->GSM->Is(GameState::TowerBalance_Progress); }};
  co_await after(std::max(TowerBalanceWaveInfo::GetMonsterInterval(test.tower.density), 1.0f));
  const float seconds = PlaceTestTowers(*Battle, test, towerBalanceConfig);
  co_await after(seconds);
  Log(Format("[{0}, {1}, {2}] {3} dot x {4} : {5}", test.classLevel, test.powerUp, test.tower.tower, test.dot,
             test.count, ToText(TakeDPS(*Battle, test, seconds), "0.###")));
  if (++*s_test == m_tests.size()) co_return LeaveGame();
  World::Current().GetStage().LoadScene("TowerBalanceScene");
}

}  // namespace Viza
