#include "bots/simulation/simulated_battle.h"

#include <stdexcept>

#include "battle/core/battle_host.h"
#include "bots/bot_brain.h"
#include "core/components/skill_data_container.h"
#include "engine/device/assets.h"
#include "engine/device/web.h"
#include "engine/log.h"
#include "engine/stage.h"
#include "online/rooms/room_client.h"
#include "player/session/player_properties.h"
#include "rules/global_common.h"
#include "rules/random_number_gen.h"
#include "rules/title_data.h"
#include "rules/waves/dungeon_wave_info.h"
#include "rules/waves/monster_spawner.h"
#include "services/chance.h"
#include "services/play/play_service.h"

namespace Viza {

static std::string ReadContent(const std::string& name) {
  const auto text = ReadAsset("content/" + name);
  if (!text) throw std::runtime_error("there is no content/" + name);
  return *text;
}

static ServiceRequest ToPlayRequest(const WebRequest& request) {
  const std::string path = request.address.substr(GlobalCommon::pelkServerEndpoint->size());
  const std::size_t end = std::min(path.find('?'), path.size());
  return {path.substr(0, end),
          {},
          request.body.value_or(""),
          end < path.size() ? path.substr(end + 1) : std::string()};
}

/// Both sides lie in the one member of an offline room, the opponent's under names of its own.
static RoomMember& EnterRoom(const std::array<SimulatedSide, 2>& sides) {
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
    : m_chance(std::make_unique<Chance>(static_cast<std::uint32_t>(rules.seed))),
      m_service(std::make_unique<PlayService>("", *m_chance)),
      m_world(std::make_unique<World>(WorldSettings{.dataFolder = {}, .virtualUtc = 1'700'000'000})) {
  const World::Scope scope(*m_world);
  SetLogSink([](LogLevel level, std::string_view line) {
    if (level != LogLevel::Info) std::fprintf(stderr, "%.*s\n", static_cast<int>(line.size()), line.data());
  });
  SkillDataContainer::SetOrigin({"SkillDataContainer"});
  TitleData::instance().Deserialize(
      {{std::string(TitleDataKey::Constants), ReadContent("titledata/constants.json")}});
  AnswerWebRequests(*GlobalCommon::pelkServerEndpoint,
                    [this](const WebRequest& request, const WebReplier& reply) {
                      const ServiceReply answer = m_service->Answer(ToPlayRequest(request));
                      reply(answer.status, answer.body);
                    });
  RoomMember& member = EnterRoom(sides);
  RandomNumberGen::Refresh(rules.seed);

  auto& host = m_world->GetStage().ActiveScene().AddChild("Battle").Add<BattleHost>();
  host.Battle =
      std::make_unique<Viza::Battle>(GameType::Simulation, rules.mode, GameStateMachine::Of(rules.mode));
  m_battle = host.Battle.get();
  m_battle->GSM->Init();
  m_battle->Player.Init(member, m_battle->Opponent);
  m_battle->Opponent.Init(member, m_battle->Player);
  if (!rules.dungeon.empty()) {
    const auto waves = std::make_shared<DungeonWaveInfo>(
        DungeonWaveInfo::FromJson(ReadContent("waveInfo/wave_info_" + rules.dungeon + ".json")).value());
    for (Player* side : m_battle->sides)
      side->MonsterManager.MonsterSpawner->Init(GameType::Simulation, rules.mode, waves);
  }
  for (std::size_t i = 0; i < sides.size(); ++i) {
    auto& brain = host.Object().AddChild("Bot").Add<BotBrain>();
    brain.player = m_battle->sides[i];
    brain.Setup({.strategy = sides[i].strategy, .epsilon = sides[i].epsilon, .botLevel = sides[i].botLevel});
  }
  m_battle->Start();
  m_battle->Player.SetReady();
}
SimulatedBattle::~SimulatedBattle() = default;

bool SimulatedBattle::Play(int longestSeconds) {
  const World::Scope scope(*m_world);
  for (int step = 0; step < 50 * longestSeconds && !m_battle->GSM->IsEndSquenceState(); ++step)
    m_world->RunFrame(0.02f);
  return m_battle->GSM->IsEndSquenceState();
}

}  // namespace Viza
