#include "bots/match_trial.h"

#include <algorithm>
#include <stdexcept>

#include "engine/clock.h"
#include "engine/device/application.h"
#include "engine/json.h"
#include "engine/outcome.h"
#include "engine/stage.h"
#include "engine/templates.h"
#include "online/accounts/account_client.h"
#include "player/backend/play_fab_communicator.h"
#include "player/backend/room_service_request.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "player/session/play_fab_auth_service.h"
#include "rules/constants.h"

namespace Viza {

static const RoomKey kLevel("initLevel"), kTrophy("trophy");
static constexpr std::string_view kScene = "BattleScene";
static constexpr float kLongestAbsence = 60;  // seconds that the opponent may be away

static float Now() { return World::Current().GetClock().GameTime(); }

MatchTrial& MatchTrial::Begin(std::string secret) {
  // The master's scene is followed by its name: here it opens without anything to see.
  AddTemplate("scenes/" + std::string(kScene), "<Object/>");
  SceneObject& object = World::Current().GetStage().ActiveScene().AddChild("Match");
  object.KeepAcrossScenes();
  auto& match = object.Add<MatchTrial>();
  match.m_secret = std::move(secret);
  return match;
}

void MatchTrial::OnStarted() {
  m_begun = true;
  Start(Play(), m_playing);
}

Routine MatchTrial::Do(Step step) {
  const Outcome outcome;
  step(outcome.Success(), outcome.Failure());
  co_await outcome;
  if (!outcome.Succeeded()) throw std::runtime_error("the services refused");
}

Routine MatchTrial::Play() {
  co_await SignIn();
  co_await EnterRoom();
  co_await ShakeHands();
  m_hasBegunBattle = true;
  co_await Battle();
  if (!RoomClient::Instance().LeaveRoom()) co_return;  // the connection is lost
  co_await Until{[] { return !RoomClient::Instance().IsInRoom(); }};
  m_succeeded = true;
}

Routine MatchTrial::SignIn() {
  co_await Do([this](auto onSuccess, auto onError) {
    AccountClient::Instance().Send(
        LoginWithCustomID{.CustomId = m_secret,
                          .CreateAccount = true,
                          .InfoRequestParameters = AuthManager::InfoRequestParams},
        [onSuccess](const LoginResult& login) {
          AuthManager::instance().OnLoginSuccess(login);
          onSuccess();
        },
        [onError](auto&) { onError(); });
  });
  co_await Do(PlayFabCommunicator::LoadTitleData);
  co_await Do([](auto onSuccess, auto onError) {
    PlayFabCommunicator::ExecuteCloudScript(
        {PlayerData::Registered() ? "validate" : "register"}, {}, [onSuccess](auto&) { onSuccess(); },
        onError);
  });
  co_await Do(
      [](auto onSuccess, auto onError) { AuthManager::instance().RefreshPlayerData(onSuccess, onError); });
  co_await Do([](auto onSuccess, auto onError) {
    AccountClient::Instance().Send(
        GetPhotonAuthenticationToken{"rooms"},
        [onSuccess](const PhotonAuthenticationToken& token) {
          RoomClient::Instance().identity = {*PlayFabAuthService::PlayFabId,
                                             token.PhotonCustomAuthenticationToken};
          onSuccess();
        },
        [onError](auto&) { onError(); });
  });
}

Routine MatchTrial::AskForRoom(bool onlyCheck) {
  const RoomNameInfoGlobal::GlobalRequestParam request{.uid = *PlayFabAuthService::PlayFabId,
                                                       .mode = std::string(NameOf(mode)),
                                                       .trophy = trophy,
                                                       .onlyCheck = onlyCheck,
                                                       .regions = {"asia", "kr"},
                                                       .appVersion = Application::current->version};
  const WebCall call = SendWebRequest(RoomServiceRequest("/getroomnameglobal", WriteJson(request), 5));
  co_await call;
  m_place = ReadJson<RoomNameInfo>(call.Reply().bytes).value_or(RoomNameInfo());
}

Routine MatchTrial::EnterRoom() {
  if (comeBack.empty()) co_await AskForRoom(false);
  const std::string room = comeBack.empty() ? m_place.data.roomName : comeBack;
  if (room.empty()) throw std::runtime_error("there is no place");
  RoomClient& client = RoomClient::Instance();
  client.followMasterScene = true;
  client.fixedRegion = room.substr(0, room.find('-'));
  client.Connect();
  co_await Until{[&] { return client.IsReady(); }};
  if (!comeBack.empty()) {
    client.RejoinRoom(room);
  } else if (m_place.data.master) {
    client.CreateRoom(room);
  } else {
    client.JoinRoom(room);
  }
  co_await Until{[&] { return client.IsInRoom(); }};
}

const RoomMember* MatchTrial::Opponent() const {
  const Room* room = RoomClient::Instance().CurrentRoom();
  return room && room->Members().size() == 2 ? room->LocalMember()->Next() : nullptr;
}

/// Whoever is alone asks now and then for its room: so the services know that it still waits.
Routine MatchTrial::WaitForOpponent() {
  while (!Opponent()) {
    const float end = Now() + Constants::maxWaitingTimeForRoomCreaterWhenNewRoomCreated;
    co_await Until{[this, end] { return Opponent() || Now() >= end; }};
    if (!Opponent()) co_await AskForRoom(true);
  }
}

Routine MatchTrial::ShakeHands() {
  co_await WaitForOpponent();
  RoomMember& self = *RoomClient::Instance().CurrentRoom()->LocalMember();
  if (!comeBack.empty()) co_return;
  if (std::ranges::count(Constants::botUserIds, self.UserId()) > 0) {  // it dresses for its opponent
    co_await Until{[this] { return Opponent() && Opponent()->Properties().Find(kTrophy); }};
    trophy = Opponent()->Properties().Get<int>(kTrophy) + 50;
  }
  self.SetProperties({{"trophy", trophy}, {"initLevel", 2}});
  co_await Until{[this] { return Opponent() && Opponent()->Properties().Get<int>(kLevel) == 2; }};
  RoomClient::Instance().LoadScene(kScene);  // only the master's call counts
  co_await Until{[] { return World::Current().GetStage().SceneName() == kScene; }};
}

/// Ten times a second the score and where fifty monsters are, and twice a second a die.
Routine MatchTrial::Battle() {
  const float end = Now() + battleSeconds;
  float seen = Now();
  for (int turn = 0; Opponent() && Now() < end && Now() < seen + kLongestAbsence; ++turn) {
    if (!Opponent()->IsInactive()) seen = Now();
    RoomClient& client = RoomClient::Instance();
    RoomMember& self = *client.CurrentRoom()->LocalMember();
    self.SetProperties({{"hp", 3}, {"spMine", turn * 10}, {"spMaster", turn * 20}});
    RoomValues monsters;
    for (int i = 0; i < 50; ++i) {
      monsters.emplace_back(turn + i);
      monsters.emplace_back(static_cast<float>(turn) * 0.1f);
    }
    client.RaiseEvent(201, {{"monsters", std::move(monsters)}});
    if (turn % 5 == 0) {
      const std::string slot = "field" + std::to_string(turn / 5 % 15);
      self.SetProperties({{slot, RoomTable{{"kind", turn % 60}, {"pips", 1}, {"createdAt", turn}}}});
    }
    co_await Seconds{0.1f};
  }
}

}  // namespace Viza
