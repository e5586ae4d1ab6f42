#include "bots/bot_client.h"

#include <algorithm>
#include <stdexcept>

#include "battle/core/game_scene.h"
#include "engine/clock.h"
#include "engine/device/application.h"
#include "engine/stage.h"
#include "engine/templates.h"
#include "online/rooms/room_client.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "player/session/online_manager.h"
#include "player/session/saved_game.h"
#include "rules/battles/string_cache.h"
#include "rules/constants.h"

namespace Viza {

static constexpr std::string_view kHome = "MainScene";
static constexpr float kBetweenActs = 1;      // seconds
static constexpr float kLongestAbsence = 60;  // seconds that the opponent may be away

static float Now() { return World::Current().GetClock().GameTime(); }
static const std::string& SceneName() { return World::Current().GetStage().SceneName(); }

static bool IsBot() { return std::ranges::count(Constants::botUserIds, *PlayFabAuthService::PlayFabId) > 0; }

/// A bot is a little better than whoever waits for it.
static void DressFor(const RoomMember& opponent, BattleProfile& profile) {
  profile.trophy = opponent.Properties().Get<int>(StringCache::Trophy) + 50;
}

BotClient& BotClient::Begin(const std::string& secret) {
  // The scenes under their names, without anything to see
  AddTemplate("scenes/" + std::string(kHome), "<Object/>");
  for (const std::string scene : {"BattleScene", "CoopScene", "MirrorScene", "DungeonScene"})
    AddTemplate("scenes/" + scene,
                "<Object component=\"" + scene +
                    "\"><Canvas ref=\"canvas\"><Object name=\"Popups\"/></Canvas></Object>");
  Application::current->deviceId = secret;
  AuthManager::instance().hasPictures = false;
  SceneObject& object = World::Current().GetStage().ActiveScene().AddChild("Bot");
  auto& session = object.Add<OnlineManager>();
  session.resetScene = kHome;
  auto& client = object.Add<BotClient>();
  client.m_session = &session;
  World::Current().GetStage().LoadScene(kHome);
  return client;
}

void BotClient::OnStarted() {
  m_begun = true;
  Start(Play(), m_playing);
}

Routine BotClient::Play() {
  co_await SignIn();
  co_await EnterBattle();
  m_hasBegunBattle = true;
  co_await Battle();
  if (!RoomClient::Instance().IsInRoom()) co_return;  // the connection is lost
  if (GameScene* scene = GameScene::Instance()) scene->LeaveGame();
  co_await Until{[] { return !RoomClient::Instance().IsInRoom(); }};
  m_succeeded = true;
}

Routine BotClient::SignIn() {
  bool hasFailed = false;
  AuthManager::instance().SetOnSilentLoginFailed(this, [&] { hasFailed = true; });
  m_session->InitAuth(false);
  co_await Until{[&] { return hasFailed || m_session->banned || m_session->isFullyReady(); }};
  AuthManager::instance().SetOnSilentLoginFailed(nullptr, {});
  if (!m_session->isFullyReady()) throw std::runtime_error("its account is closed");
  PlayerData& data = PlayerData::instance();
  if (data.player.nickname.empty()) data.player.nickname = "Quori";
  data.player.battle_trophy = trophy;
  if (IsBot()) m_session->dress = DressFor;
}

Routine BotClient::EnterBattle() {
  bool hasFailed = false;
  if (comeBack.empty()) {
    if (!m_session->QuickMatch({.gameMode = mode, .owner = this, .afterFail = [&] { hasFailed = true; }}))
      throw std::runtime_error("its deck allows no game");
  } else {
    SavedGame::Room = comeBack;
    m_session->TryToRejoin(this, [&] { hasFailed = true; });
  }
  co_await Until{[&] { return hasFailed || SceneName() != kHome; }};
  if (hasFailed) throw std::runtime_error("there is no place");
}

Routine BotClient::Battle() {
  const float end = Now() + battleSeconds;
  float seen = Now();
  while (RoomClient::Instance().IsInRoom() && Now() < end && Now() < seen + kLongestAbsence) {
    if (RoomClient::Instance().CurrentRoom()->Members().size() < 2) break;
    if (OnlineManager::GetOpponentPlayer()) seen = Now();
    if (const GameScene* scene = GameScene::Instance(); scene && scene->Battle->Player.IsSummonable())
      scene->Battle->Player.Summon();
    co_await Seconds{kBetweenActs};
  }
}

}  // namespace Viza
