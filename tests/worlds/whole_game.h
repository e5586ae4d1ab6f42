#pragma once
#include <fstream>
#include <sstream>

#include "player/session/player_properties.h"
#include "rules/constants/board.h"
#include "rules/waves/monster_spawner.h"
#include "worlds/trial_battle.h"

namespace Viza {

/// What is played, and with what.
struct Game {
  GameMode mode = GameMode::Battle;
  std::array<VizaType, 5> hand = kTrialHand, opponentHand = kTrialHand;
  int classLevel = 3;
  KingTowerType king = KingTowerType::Iron;
  std::int32_t seed = 7;
  std::string dungeon = "D001";

  /// What a side's member tells of itself before the battle.
  BattleProfile Profile(const std::array<VizaType, 5>& ofSide) const {
    BattleProfile profile{.kingTowers = {{{king, classLevel}}}, .nickName = "Ann", .critical = 150};
    for (const VizaType type : ofSide) profile.handDices.push_back({{type, classLevel, 0}, 1, 0});
    return profile;
  }
};

/// A simple player: merges once its board fills up, summons, casts and powers up when it can. Without chance
/// of its own, so that equal battles stay equal.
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
  int m_next = 0;  // slot to power up
};

/// Two of them, who act in each step, whatever the frame rate.
class SimplePlayers : public Component {
 public:
  Battle* battle{};
  void OnFixedStep() override {
    for (Player* side : battle->sides) m_players[static_cast<std::size_t>(side->owner)].Act(*side);
  }

 private:
  std::array<SimplePlayer, 2> m_players;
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
  /// Until it is over, or so many seconds of it have passed.
  void Play(int seconds) {
    for (int step = 0; step < 50 * seconds && !IsOver(); ++step) World::Current().RunFrame(0.02f);
  }
  /// What the room has been told of the end.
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
