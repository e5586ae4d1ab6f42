#include "bots/simulation/simulated_battle.h"

#include <stdexcept>

#include "battle/core/battle_runner.h"
#include "bots/bot_brain.h"
#include "bots/game_data_collector.h"
#include "bots/simulation/simulated_shopper.h"
#include "engine/device/encoding.h"
#include "engine/device/web.h"
#include "engine/format.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "online/rooms/room_client.h"
#include "online/rooms/room_json.h"
#include "player/session/player_properties.h"
#include "rules/battles/result_values.h"
#include "rules/constants/board.h"
#include "rules/constants/bots.h"
#include "rules/constants/online.h"
#include "rules/global_common.h"
#include "rules/waves/dungeon_wave_info.h"

namespace Viza {

std::int32_t SeedOfGame(std::int32_t seed, int game) {
  if (game == 0) return seed;
  std::array<std::uint32_t, 1> mixed;
  std::seed_seq({seed, game}).generate(mixed.begin(), mixed.end());
  return static_cast<std::int32_t>(mixed[0] % 1'000'000'000);
}

// ---- The result

/// Sends the result to the play service. If this fails, the error is only logged.
static void ReportSimulationResult(const std::string& result, const std::string& setId) {
  const std::string address = Format("{0}/{1}/{2}/battle/{3}", *GlobalCommon::pelkServerEndpoint,
                                     Constants::PelkServiceType::ReportSimulation,
                                     PercentEncode(*GlobalCommon::pelkServiceId), PercentEncode(setId));
  SendDetachedRequest(
      WebRequest::PostText(address, result, "application/json", Constants::sendWebRequestTimeout),
      [](const WebReply& reply) {
        if (reply.IsError()) LogWarning(reply.error);
      });
}

/// Reports the result. Each side's version is appended to its user id.
void SimulatedBattle::ProcessGameResult(const std::string& setId, const std::array<SimulatedSide, 2>& sides) {
  auto result = RoomClient::Instance().CurrentRoom()->Properties().Get<RoomTable>(StringCache::ResultKey);
  for (const ResultSide part : kResultSides) {
    const auto& value = ResultValues::User.Of(part);
    const std::string user = value.GetFrom(result);
    const SimulatedSide& side = sides[user == m_battle->Player.UserId() ? 0 : 1];
    value.Set(result, user + "-" + side.version);
    ResultValues::Trophy.Of(part).Set(result, side.profile.trophy);
  }
  const std::string report = WriteJsonText(JsonOf(result));
  if (m_playData.is_open()) m_resultLine = report + "\n";
  ReportSimulationResult(report, setId);
}

// ---- The battle

/// Enters an offline room. Its only member has the properties of both sides; those of the opponent have a
/// prefix.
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

  auto& host = m_world->GetStage().ActiveScene().AddChild("Battle").Add<BattleRunner>();
  host.battle =
      std::make_unique<Viza::Battle>(GameType::Simulation, rules.mode, GameStateMachine::Create(rules.mode));
  m_battle = host.battle.get();
  if (!rules.dungeon.empty()) {
    m_battle->dungeon = {rules.dungeon, rules.dungeonLevel};
    m_battle->dungeonWaves = std::make_shared<DungeonWaveInfo>(
        DungeonWaveInfo::FromJson(
            SimulatedWorld::ReadContent("waveInfo/wave_info_" + rules.dungeon + ".json"))
            .value());
  }
  m_battle->GSM->Init();
  m_battle->Player.Init(member);
  m_battle->Opponent.Init(member);
  for (std::size_t i = 0; i < sides.size(); ++i) {
    auto& brain = host.Object().AddChild("Bot").Add<BotBrain>();
    brain.player = m_battle->sides[i];
    brain.Setup({.strategy = sides[i].strategy,
                 .revision = rules.revision,
                 .version = sides[i].version,
                 .epsilon = sides[i].epsilon,
                 .botLevel = sides[i].botLevel,
                 .simulatesPerson = sides[i].isPerson});
  }
  for (std::size_t i = 0; i < sides.size(); ++i)
    // The game's bots don't buy in the dungeon's store.
    if (rules.mode == GameMode::Dungeon && sides[i].isPerson)
      host.Object().AddChild("Shopper").Add<SimulatedShopper>().player = m_battle->sides[i];
  if (!rules.playDataPath.empty()) {
    std::filesystem::create_directories(rules.playDataPath.parent_path());
    m_playData.open(rules.playDataPath);
    m_world.onPlayData = [this](const std::string& snapshot) { m_playData << snapshot << '\n'; };
    auto& collector = host.Object().AddChild("GameDataCollector").Add<GameDataCollector>();
    collector.player = &m_battle->Player;
    collector.revision = rules.setId;
  }
  if (!rules.setId.empty())
    m_battle->Finished.Add(&host, [this, setId = rules.setId, sides] { ProcessGameResult(setId, sides); });
  m_battle->Start();
  m_battle->Player.SetReady();
}

bool SimulatedBattle::Play(int maxSeconds) {
  const World::Scope scope(*m_world);
  for (int step = 0; step < 50 * maxSeconds && !m_battle->GSM->IsEndSquenceState(); ++step)
    m_world->RunFrame(0.02f);
  constexpr int kFramesAfterEnd = 10;  // frames in which the last snapshot and the result are sent
  for (int step = 0; step < kFramesAfterEnd; ++step) m_world->RunFrame(0.02f);
  m_playData << std::exchange(m_resultLine, {});
  if (!m_playData.flush()) throw std::runtime_error("can't write a file with play data");
  return m_battle->GSM->IsEndSquenceState();
}

}  // namespace Viza
