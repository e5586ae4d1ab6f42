#include "bots/simulation/simulated_battle.h"

#include <stdexcept>

#include "battle/core/battle_host.h"
#include "bots/bot_brain.h"
#include "bots/game_data_collector.h"
#include "bots/simulation/simulated_shopper.h"
#include "engine/stage.h"
#include "online/rooms/room_client.h"
#include "player/session/player_properties.h"
#include "rules/constants/board.h"
#include "rules/random_number_gen.h"
#include "rules/waves/dungeon_wave_info.h"

namespace Viza {

/// Both sides lie in the one member of an offline room, the opponent's under names of its own.
static RoomMember& EnterRoom(const std::array<SimulatedSide, 2>& sides) {
  for (const SimulatedSide& side : sides)
    if (side.profile.handDices.size() != Constants::handVizaCount || side.profile.kingTowers.empty())
      throw std::runtime_error("a simulated player needs five towers and a king");
  RoomClient& client = RoomClient::Instance();
  client.SetOffline(true);
  client.CreateRoom("");
  RoomMember& member = *client.CurrentRoom()->LocalMember();
  PlayerProperties::InitProperties(member, sides[1].profile);
  RoomTable opponent = member.Properties().ToTable();
  for (RoomEntry& entry : opponent.entries) entry.key = "Off_Opp_" + entry.key;
  member.SetProperties(std::move(opponent));
  PlayerProperties::InitProperties(member, sides[0].profile);
  return member;
}

SimulatedBattle::SimulatedBattle(const Rules& rules, const std::array<SimulatedSide, 2>& sides)
    : m_world(rules.seed) {
  const World::Scope scope(*m_world);
  RoomMember& member = EnterRoom(sides);
  RandomNumberGen::Refresh(rules.seed);

  auto& host = m_world->GetStage().ActiveScene().AddChild("Battle").Add<BattleHost>();
  host.Battle =
      std::make_unique<Viza::Battle>(GameType::Simulation, rules.mode, GameStateMachine::Of(rules.mode));
  m_battle = host.Battle.get();
  if (!rules.dungeon.empty()) {
    m_battle->dungeon = {rules.dungeon, rules.dungeonLevel};
    m_battle->dungeonWaves = std::make_shared<DungeonWaveInfo>(
        DungeonWaveInfo::FromJson(
            SimulatedWorld::ReadContent("waveInfo/wave_info_" + rules.dungeon + ".json"))
            .value());
  }
  m_battle->GSM->Init();
  m_battle->Player.Init(member, m_battle->Opponent);
  m_battle->Opponent.Init(member, m_battle->Player);
  for (std::size_t i = 0; i < sides.size(); ++i) {
    auto& brain = host.Object().AddChild("Bot").Add<BotBrain>();
    brain.player = m_battle->sides[i];
    brain.Setup({.strategy = sides[i].strategy,
                 .version = sides[i].version,
                 .epsilon = sides[i].epsilon,
                 .botLevel = sides[i].botLevel});
  }
  if (rules.mode == GameMode::Dungeon)  // the helper has no screen to buy on
    host.Object().AddChild("Shopper").Add<SimulatedShopper>().player = &m_battle->Player;
  if (!rules.playData.empty()) {
    std::filesystem::create_directories(rules.playData.parent_path());
    m_playData.open(rules.playData);
    m_world.onPlayData = [this](const std::string& snapshot) { m_playData << snapshot << '\n'; };
    host.Object().AddChild("GameDataCollector").Add<GameDataCollector>().player = &m_battle->Player;
  }
  m_battle->Start();
  m_battle->Player.SetReady();
}

bool SimulatedBattle::Play(int longestSeconds) {
  const World::Scope scope(*m_world);
  for (int step = 0; step < 50 * longestSeconds && !m_battle->GSM->IsEndSquenceState(); ++step)
    m_world->RunFrame(0.02f);
  constexpr int kLastSnapshot = 10;  // frames
  for (int step = 0; m_playData.is_open() && step < kLastSnapshot; ++step) m_world->RunFrame(0.02f);
  return m_battle->GSM->IsEndSquenceState();
}

}  // namespace Viza
