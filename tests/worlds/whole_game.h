#pragma once
#include <fstream>
#include <sstream>

#include "rules/waves/monster_spawner.h"
#include "worlds/trial_battle.h"

namespace Viza {

/// A simple player: merges what it can once its board fills up, summons and powers up while it can pay.
/// Without chance of its own, so that equal battles stay equal.
class SimplePlayer {
 public:
  void Act(Player& side) {
    if (side.battle.GSM->tick % 10 != 0 || !side.battle.GSM->IsTimeActiveState()) return;
    if (side.VizaField.GetTotalVizaCount() >= m_fullBoard && Merge(side)) return;
    side.Summon();
  }

 private:
  static bool Merge(Player& side) {
    for (const VizaField::Slot& from : side.VizaField.VizaSlots())
      for (const VizaField::Slot& to : side.VizaField.VizaSlots())
        if (from.viza && to.viza && from.viza != to.viza && from.viza->IsMergeableTo(*to.viza))
          return from.viza->MergeTo(*to.viza);
    return false;
  }
  static constexpr int m_fullBoard = 8;
};

/// What is played, and with what.
struct Game {
  GameMode mode = GameMode::Battle;
  std::array<VizaType, 5> hand = kTrialHand, opponentHand = kTrialHand;
  int classLevel = 3;
  KingTowerType king = KingTowerType::Iron;
  std::int32_t seed = 7;
  std::string dungeon = "D001";
};

/// A game that a test plays from its first moment to its result, in the current world and as fast as it goes:
///
///     WholeGame game({.mode = GameMode::Coop, .hand = {…}});
///     game.Play(300);
///     EXPECT_TRUE(game.IsOver());
class WholeGame {
 public:
  explicit WholeGame(const Game& game = {}) {
    RoomClient& client = RoomClient::Instance();
    client.SetOffline(true);
    client.CreateRoom("");
    RoomMember& member = *client.CurrentRoom()->LocalMember();
    member.SetProperties(StartOf(game, game.hand, ""));
    member.SetProperties(StartOf(game, game.opponentHand, "Off_Opp_"));
    RandomNumberGen::Refresh(game.seed);

    auto& host = World::Current().GetStage().ActiveScene().AddChild("Battle").Add<BattleHost>();
    host.Battle =
        std::make_unique<Viza::Battle>(GameType::Simulation, game.mode, GameStateMachine::Of(game.mode));
    battle = host.Battle.get();
    battle->GSM->Init();
    battle->Player.Init(member, battle->Opponent);
    battle->Opponent.Init(member, battle->Player);
    if (game.mode == GameMode::Dungeon) UseWavesOf(game.dungeon);
    battle->Start();
    member.SetProperties({{"ready", 1}});
  }

  bool IsOver() const { return battle->GSM->IsEndSquenceState(); }
  /// Until it is over, or so many seconds of it have passed.
  void Play(int seconds) {
    for (int step = 0; step < 50 * seconds && !IsOver(); ++step) {
      for (Player* side : battle->sides) m_players[static_cast<std::size_t>(side->owner)].Act(*side);
      World::Current().RunFrame(0.02f);
    }
  }
  /// What the room has been told of the end.
  RoomTable Result() const {
    return RoomClient::Instance().CurrentRoom()->Properties().Get<RoomTable>("result");
  }

  Battle* battle;

 private:
  static RoomTable StartOf(const Game& game, const std::array<VizaType, 5>& hand, const std::string& prefix) {
    RoomTable properties;
    const auto set = [&](const std::string& key, int value) { properties.Set(prefix + key, value); };
    set("hp", Constants::initialPlayerHP);
    set("spMine", Constants::initialPlayerSP);
    set("spMaster", 0);
    set("scost", Constants::initialSummonCost);
    set("combo", 1);
    set("comboii", 1);
    set("critical", 150);
    set("king0_KingType", static_cast<int>(game.king));
    set("king0_ClassLevel", game.classLevel);
    for (std::size_t slot = 0; slot < hand.size(); ++slot) {
      const std::string key = "hand" + std::to_string(slot);
      set(key + "_VizaType", static_cast<int>(hand[slot]));
      set(key + "_ClassLevel", game.classLevel);
      set(key + "_PowerUp", 1);
      set(key + "_LimitedId", 0);
    }
    return properties;
  }
  void UseWavesOf(const std::string& dungeon) {
    std::ostringstream text;
    text << std::ifstream(ASSETS_BUILT "/content/waveInfo/wave_info_" + dungeon + ".json").rdbuf();
    const auto waves = std::make_shared<DungeonWaveInfo>(DungeonWaveInfo::FromJson(text.str()).value());
    for (Player* side : battle->sides)
      side->MonsterManager.MonsterSpawner->Init(GameType::Simulation, GameMode::Dungeon, waves);
  }
  std::array<SimplePlayer, 2> m_players;
};

}  // namespace Viza
