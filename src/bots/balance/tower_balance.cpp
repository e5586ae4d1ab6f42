#include "bots/balance/tower_balance.h"

#include <algorithm>
#include <cmath>
#include <ostream>

#include "battle/core/battle_runner.h"
#include "battle/core/towers/kinds/phase_tower.h"
#include "bots/balance/tower_balance_state_machine.h"
#include "bots/simulation/run_in_threads.h"
#include "bots/simulation/simulated_world.h"
#include "engine/format.h"
#include "engine/stage.h"
#include "online/rooms/room_client.h"
#include "player/session/player_properties.h"
#include "rules/constants/board.h"
#include "rules/random_number_gen.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"

namespace Viza {

// ---- A measurement

std::unique_ptr<Battle> MakeTestBattle(const TowerTest& test) {
  using enum VizaType;
  TowerBalanceWaveInfo::monsterDensity = test.tower.density;
  RoomClient& client = RoomClient::Instance();
  client.SetOffline(true);
  client.CreateRoom("");
  BattleProfile profile{.kingTowers = {{{KingTowerType::Iron, 1}}}, .criticalDamage = test.critical};
  profile.handDices.push_back({{test.tower.tower, test.classLevel, 0}, test.powerUp, 0});
  for (const VizaType type : {Fire, Wind, Frozen, Electric, Soul})
    if (type != test.tower.tower && profile.handDices.size() < Constants::handVizaCount)
      profile.handDices.push_back({{type, 1, 0}, 1, 0});
  PlayerProperties::InitProperties(*client.CurrentRoom()->LocalMember(), profile);
  return std::make_unique<Battle>(GameType::TowerBalance, GameMode::Battle,
                                  std::make_unique<TowerBalanceStateMachine>());
}

static float GetTestSeconds(const TowerTest& test, const TowerBalanceConfig& config) {
  // Seconds of a test with a tower that doesn't shoot, or that shoots differently in each of its phases.
  constexpr float kDefaultTestSeconds = 300;
  if (test.tower.testTime != 0) return test.tower.testTime;
  const auto tower = NormalTowerBase::Make(test.tower.tower);
  tower->SetClassLevel(test.classLevel);
  const float coolTime = tower->GetCoolTime(test.powerUp);
  if (coolTime <= 0 || dynamic_cast<const PhaseTower*>(tower.get())) return kDefaultTestSeconds;
  const int shots = coolTime > config.coolTimeLimit ? config.fireCountForCoolTimeLimit : config.fireCount;
  return coolTime * static_cast<float>(shots + 1);
}

float SecondsUntilMonsters(const TowerTest& test) {
  return std::max(TowerBalanceWaveInfo::GetMonsterInterval(test.tower.density), 1.0f);
}

void PlaceTestTowers(Battle& battle, const TowerTest& test) {
  constexpr int kFiveMinutes = 300'000;
  const int now = battle.GSM->GameTimestamp();
  for (int index = 0; index < std::min(test.count, kBoardSlotCount); ++index)
    battle.Player.VizaField.PlaceNormalTower(
        {index / Constants::vizaFieldColumnForBattle, index % Constants::vizaFieldColumnForBattle},
        test.tower.tower, test.dot, VizaCreationType::PlayerSummon,
        test.tower.after5m ? now - kFiveMinutes : now);
}

float StartMeasurement(Battle& battle, const TowerTest& test, const TowerBalanceConfig& config) {
  battle.Player.MonsterManager.DPSCalculator.FlushDamageRecord();
  return GetTestSeconds(test, config);
}

float FinishMeasurement(Battle& battle, const TowerTest& test, float seconds) {
  const auto damage = static_cast<float>(battle.Player.MonsterManager.DPSCalculator.FlushDamageRecord());
  return seconds > 0 ? damage / seconds / static_cast<float>(test.dot) / static_cast<float>(test.count) : 0;
}

static Battle& StartBattle(World& world, const TowerTest& test) {
  auto& host = world.GetStage().ActiveScene().AddChild("Battle").Add<BattleRunner>();
  host.battle = MakeTestBattle(test);
  RoomMember& member = *RoomClient::Instance().CurrentRoom()->LocalMember();
  host.battle->GSM->Init();
  host.battle->Player.Init(member);
  host.battle->Opponent.Init(member);
  host.battle->Start();
  return *host.battle;
}

float MeasureDPSPerPip(const TowerTest& test, const TowerBalanceConfig& config) {
  if (!TowerFactory::Contains(test.tower.tower))
    throw std::runtime_error("the tower " + std::string(NameOf(test.tower.tower)) + " can't be tested");
  constexpr std::int32_t kSeed = 1;  // constant, so that a measurement always gives the same result
  SimulatedWorld world(kSeed);
  const World::Scope scope(*world);
  RandomNumberGen::Refresh(kSeed);
  Battle& battle = StartBattle(*world, test);
  const auto wait = [&](float seconds) {
    for (int step = 0; step < static_cast<int>(std::ceil(seconds / battle.secondsPerTick)); ++step)
      world->RunFrame(battle.secondsPerTick);
  };
  wait(SecondsUntilMonsters(test));
  PlaceTestTowers(battle, test);
  wait(kSecondsUntilHits);
  const float seconds = StartMeasurement(battle, test, config);
  wait(seconds);
  return FinishMeasurement(battle, test, seconds);
}

// ---- A whole run

std::vector<TowerTest> MakeTests(const TowerBalanceConfig& config, int critical) {
  std::vector<TowerTest> tests;
  for (const TowerBalanceConfig::TowerInfo& tower : config.towers)
    for (const int classLevel : config.classLevels)
      for (const int powerUp : config.powerUps)
        for (const int dot : config.dots)
          for (const int count : config.counts)
            tests.push_back({tower, critical, classLevel, powerUp,
                             std::max(1, tower.dot != 0 ? tower.dot : dot),
                             std::max(1, tower.count != 0 ? tower.count : count)});
  return tests;
}

void RunTowerBalance(const TowerBalanceConfig& config, const std::string& title, std::ostream& out,
                     int threads, const std::function<void(int done)>& progress) {
  out << "rarity,name,class,power,dot,count,after5m,monsterDensity,dps,desc\n" << title << std::endl;
  for (const int critical : config.criticals) {
    const std::vector<TowerTest> tests = MakeTests(config, critical);
    std::vector<float> results(tests.size());
    RunInThreads(
        static_cast<int>(tests.size()), threads,
        [&](int job) {
          const auto index = static_cast<std::size_t>(job);
          results[index] = MeasureDPSPerPip(tests[index], config);
        },
        progress);
    out << "\n" << Format("Critical : {0}", critical) << "\n";
    for (std::size_t i = 0; i < tests.size(); ++i) {
      const TowerTest& test = tests[i];
      out << Format("{0},{1},{2},{3},{4},{5},{6},{7},{8},{9}", RarityRule::GetRarity(test.tower.tower),
                    test.tower.tower, test.classLevel, test.powerUp, test.dot, test.count, test.tower.after5m,
                    test.tower.density, ToText(results[i], "0"), test.tower.desc)
          << "\n";
    }
    out.flush();
  }
}

}  // namespace Viza
