#include "bots/bot_client.h"

#include <algorithm>
#include <stdexcept>

#include "battle/scene/game_scene.h"
#include "bots/bot_brain.h"
#include "bots/bot_persona.h"
#include "bots/headless_session.h"
#include "engine/clock.h"
#include "engine/format.h"
#include "engine/log.h"
#include "engine/outcome.h"
#include "engine/stage.h"
#include "online/rooms/room_client.h"
#include "player/backend/lobby_component.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "player/session/match_search.h"
#include "player/session/online_manager.h"
#include "player/session/rejoin_info.h"
#include "records/results/read_game_result.h"
#include "rules/battles/string_cache.h"
#include "rules/title_data.h"

namespace Viza {

// Seconds for which the bot waits for the other player if they are disconnected.
static constexpr float kMaxOpponentAbsenceSeconds = 600;
// Seconds from the end of the battle until the bot leaves, if the other player hasn't left before. Without
// this limit, two bots would wait for each other.
static constexpr float kMaxStayAfterBattleSeconds = 15;

static double Now() { return World::Current().GetClock().GameTime(); }
static const std::string& SceneName() { return World::Current().GetStage().SceneName(); }

BotClient& BotClient::Create(const std::string& secret) {
  OnlineManager& session = OpenHeadlessSession(secret);
  auto& client = session.Object().Add<BotClient>();
  client.m_session = &session;
  return client;
}

void BotClient::OnStarted() {
  m_state = State::Connecting;
  StartRoutine(Run(), m_runRoutine);
}

Routine BotClient::Run() {
  co_await SignIn();
  co_await EnterBattle();
  if (SceneName() == "MainScene") co_return;  // the player to whom the server has called the bot has left
  m_state = State::Battle;
  co_await PlayBattle();
  if (!RoomClient::Instance().IsInRoom()) co_return;  // for example after a lost connection
  if (GameScene* scene = GameScene::Instance()) scene->LeaveGame();
  co_await Until{[] { return !RoomClient::Instance().IsInRoom(); }};
  m_state = State::Left;
}

Routine BotClient::SignIn() {
  const Outcome login;
  if (!region.empty()) m_session->SetRegion(region);
  AuthManager::instance().SetOnSilentLoginFailed(this, login.FailureCallback());
  m_session->InitAuth(false);
  co_await Until{[=, this] { return !login.IsRunning() || m_session->banned || m_session->isFullyReady(); }};
  AuthManager::instance().SetOnSilentLoginFailed(nullptr, {});
  if (!m_session->isFullyReady())
    throw std::runtime_error(m_session->banned ? "the bot's account is banned" : "the bot can't sign in");
  co_await ProcessSetNickName();
  PlayerData& data = PlayerData::instance();
  if (data.player.nickname.empty()) data.player.nickname = "Quori";
  if (trophy) data.player.battle_trophy = *trophy;
}

/// Changes the account's nickname to `accountNickname`. This may cost diamonds, so an account that already
/// has a name and only a few diamonds keeps its name.
Routine BotClient::ProcessSetNickName() {
  constexpr int kMinDiamondsToRename = 500;
  const PlayerData& data = PlayerData::instance();
  const std::string& current = data.player.nickname;
  if (accountNickname.empty() || current == accountNickname) co_return;
  if (current.size() >= 2 && data.Diamonds() < kMinDiamondsToRename) co_return;
  const Outcome naming;
  LobbyComponent::BuyChangeNickname(
      accountNickname, TitleData::instance().garage().misc.diamondForChangeNickname,
      [done = naming.SuccessCallback()](const std::string&, bool) { done(); }, naming.FailureCallback());
  co_await Until{[=] { return !naming.IsRunning(); }};
  if (current != accountNickname) LogWarning("Can't change the bot's name to " + accountNickname);
}

Routine BotClient::EnterBattle() {
  const Outcome entry;
  if (!isRejoining) {
    Match match{.gameMode = mode,
                .dungeonId = dungeon.id,
                .dungeonLevel = dungeon.level,
                .owner = this,
                .afterFail = entry.FailureCallback(),
                .assignedRoom = assignedRoom};
    if (persona) {
      match.adaptBotToOpponent = [this] {
        return persona->ResetHandViza(RoomClient::Instance().CurrentRoom()->Name(), mode,
                                      OnlineManager::GetOpponentPlayer());
      };
      match.adjustBotProfile = [this](BattleProfile& profile) { persona->ApplyTo(profile); };
    }
    if (!m_session->QuickMatch(match)) throw std::runtime_error("the bot's deck or name is incomplete");
  } else {
    RejoinInfo::Room = assignedRoom;
    m_session->TryToRejoin(this, entry.FailureCallback());
  }
  co_await Until{[=] { return !entry.IsRunning() || SceneName() != "MainScene"; }};
  const bool mayPlayerHaveLeft = !assignedRoom.empty() && !isRejoining;
  if (!entry.IsRunning() && !mayPlayerHaveLeft) throw std::runtime_error("the bot couldn't enter a battle");
}

void BotClient::AddBrain() const {
  BotBrain::Settings settings;
  if (persona)
    settings = {.strategy = persona->Content().botData.strategy,
                .revision = persona->Content().config.revision,
                .version = persona->Content().config.version,
                .epsilon = persona->botEpsilon,
                .botLevel = persona->botLevel,
                .deckId = persona->deckId};
  GameScene& scene = *GameScene::Instance();
  auto& brain = scene.Object().AddChild("Bot").Add<BotBrain>();
  brain.Setup(std::move(settings));
  scene.battle->Finished.Add(&brain, [&brain, &battle = *scene.battle] {
    const Room& room = *RoomClient::Instance().CurrentRoom();
    brain.ReportDeckResult(ReadGameResult(room.Properties().Get<RoomTable>(StringCache::ResultKey),
                                          room.Name(), battle.Player.UserId(), 0));
    brain.Terminate();
  });
}

Routine BotClient::PlayBattle() {
  AddBrain();
  m_leaveAt = Now() + maxBattleSeconds;
  double opponentSeenAt = Now();
  GameScene::Instance()->battle->Finished.Add(
      this, [this] { m_leaveAt = std::min(m_leaveAt, Now() + kMaxStayAfterBattleSeconds); });
  // If the bot loses its connection, it stops playing at once. The other player's client then asks the server
  // to let the bot rejoin.
  co_await Until{[&] {
    const Room* room = RoomClient::Instance().CurrentRoom();
    if (!room || room->Members().size() < 2) return true;
    if (OnlineManager::GetOpponentPlayer()) opponentSeenAt = Now();
    return Now() >= m_leaveAt || Now() >= opponentSeenAt + kMaxOpponentAbsenceSeconds;
  }};
}

}  // namespace Viza
