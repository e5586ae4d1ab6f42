#pragma once
#include <fstream>
#include <sstream>

#include "player/session/player_properties.h"
#include "rules/constants/board.h"
#include "rules/waves/monster_spawner.h"
#include "worlds/trial_battle.h"

namespace Viza {

/// The settings of a game.
struct Game {
  GameMode mode = GameMode::Battle;
  std::array<VizaType, 5> hand = kTrialHand, opponentHand = kTrialHand;
  int classLevel = 3;
  KingTowerType king = KingTowerType::Iron;
  std::int32_t seed = 7;
  std::string dungeon = "D001";

  /// Returns the battle profile of a player with this hand.
  BattleProfile Profile(const std::array<VizaType, 5>& ofSide) const {
    BattleProfile profile{.kingTowers = {{{king, classLevel}}}, .nickName = "Ann", .critical = 150};
    for (const VizaType type : ofSide) profile.handDices.push_back({{type, classLevel, 0}, 1, 0});
    return profile;
  }
};

/// A simple player. With at least eight dice on the board, it merges two of them if possible. Otherwise it
/// summons, and also powers up if a summon costs more than 100. It doesn't use random numbers, so that equal
/// battles stay equal.
class SimplePlayer {
 public:
  void Act(Player& side) {
    if (side.battle.GSM->tick % 10 != 0 || !side.battle.GSM->IsTimeActiveState()) return;
    if (side.VizaField.GetTotalVizaCount() >= kFullBoard && Merge(side)) return;
    if (side.SCost > 100) side.PowerUp(m_next++ % Constants::handVizaCount);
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
  static constexpr int kFullBoard = 8;
  int m_next = 0;  // the towers of the hand are powered up in turn
};

/// Plays both sides. Acts only in fixed steps, so the frame rate has no influence.
class SimplePlayers : public Component {
 public:
  Battle* battle{};
  void OnFixedStep() override {
    for (Player* side : battle->sides) m_players[static_cast<std::size_t>(side->owner)].Act(*side);
  }

 private:
  std::array<SimplePlayer, 2> m_players;
};

/// A whole game in the current world, played by two SimplePlayers:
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
    PlayerProperties::InitProperties(member, game.Profile(game.opponentHand));
    RoomTable opponent = member.Properties().ToTable();
    for (RoomEntry& entry : opponent.entries) entry.key = "Off_Opp_" + entry.key;
    member.SetProperties(std::move(opponent));
    PlayerProperties::InitProperties(member, game.Profile(game.hand));
    RandomNumberGen::Refresh(game.seed);

    auto& host = World::Current().GetStage().ActiveScene().AddChild("Battle").Add<BattleHost>();
    host.battle =
        std::make_unique<Viza::Battle>(GameType::Simulation, game.mode, GameStateMachine::Of(game.mode));
    battle = host.battle.get();
    if (game.mode == GameMode::Dungeon) battle->dungeonWaves = WavesOf(game.dungeon);
    battle->GSM->Init();
    battle->Player.Init(member, battle->Opponent);
    battle->Opponent.Init(member, battle->Player);
    battle->Start();
    battle->Player.SetReady();
    host.Object().Add<SimplePlayers>().battle = battle;
  }

  bool IsOver() const { return battle->GSM->IsEndSquenceState(); }
  /// Plays until the game is over, or until this many seconds of game time have passed.
  void Play(int seconds) {
    for (int step = 0; step < 50 * seconds && !IsOver(); ++step) World::Current().RunFrame(0.02f);
  }
  /// Returns the result that was reported to the room.
  RoomTable Result() const {
    return RoomClient::Instance().CurrentRoom()->Properties().Get<RoomTable>("result");
  }

  Battle* battle;

 private:
  static std::shared_ptr<const DungeonWaveInfo> WavesOf(const std::string& dungeon) {
    std::ostringstream text;
    text << std::ifstream(ASSETS_BUILT "/content/waveInfo/wave_info_" + dungeon + ".json").rdbuf();
    return std::make_shared<DungeonWaveInfo>(DungeonWaveInfo::FromJson(text.str()).value());
  }
};

}  // namespace Viza
