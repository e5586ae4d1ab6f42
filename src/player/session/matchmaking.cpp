// How the session brings two players into one room.
#include <algorithm>

#include "core/app_service.h"
#include "core/kits/crash_report_extensions.h"
#include "core/kits/tracking_manager.h"
#include "engine/clock.h"
#include "engine/device/application.h"
#include "engine/format.h"
#include "engine/json.h"
#include "engine/letters.h"
#include "online/rooms/room_client.h"
#include "online/service_transport.h"
#include "player/backend/room_service_request.h"
#include "player/player_data.h"
#include "player/session/online_manager.h"
#include "player/session/play_fab_auth_service.h"
#include "player/session/saved_game.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/battles/string_cache.h"
#include "rules/constants/board.h"
#include "rules/constants/lobby.h"
#include "rules/constants/online.h"
#include "rules/random_number_gen.h"
#include "rules/time_helper.h"
#include "rules/towers/tower_helper.h"

namespace Viza {

static constexpr int kSessionIsOver = 401;  // the room service's answer

/// Both players get it, as strong as a new player's.
static MirrorModeDeckInfo MakeMirrorDeck() {
  MirrorModeDeckInfo deck;
  for (const VizaType type : TowerHelper::GetRandomMirrorTowers()) {
    HandViza& tower = deck.handDices.emplace_back();
    tower.VizaType = type;
    tower.ClassLevel = Constants::randomMirrorModeTowerClassLevel;
    tower.PowerUp = 1;
  }
  std::vector<KingTowerType> kings;
  for (const auto& king : kValues<KingTowerType>)
    if (king.value != KingTowerType::None) kings.push_back(king.value);
  deck.kingTower.KingType = RandomNumberGen::Pick(kings);
  deck.kingTower.ClassLevel = Constants::randomMirrorModeKingTowerClassLevel;
  deck.criticalDamage = Constants::randomMirrorModeDeckCriticalDamage;
  return deck;
}

// ---- What both kinds of match begin with

/// The selected deck, as strong as the player's towers are.
bool OnlineManager::MakeHandDices() {
  const PlayerData& data = PlayerData::instance();
  const Deck* deck = data.CurrentDeck();
  if (!deck) return false;
  std::vector<HandViza> hand;
  for (const VizaType type : deck->Dices) {
    if (std::ranges::find(hand, type, &HandViza::VizaType) != hand.end()) continue;
    const auto owned = data.GetViza(type);
    if (!owned) return false;
    HandViza& tower = hand.emplace_back();
    static_cast<VizaPrototype&>(tower) = {type, owned->ClassLevel, owned->AcquiredAt};
    tower.PowerUp = 1;
    const auto& infos = data.additionalTowerInfos;
    const auto info = std::ranges::find(infos, type, &AdditionalTowerInfo::TowerType);
    if (info != infos.end()) tower.LimitedId = info->LimitedId;
  }
  if (hand.size() != Constants::handVizaCount) return false;
  currentHandDices = std::move(hand);
  return true;
}

bool OnlineManager::MakeKingTowers() {
  const auto king = PlayerData::instance().GetKing(PlayerData::instance().CurrentDeck()->KingTower);
  if (king) currentKingTowers = {FieldKingTower{*king}};
  return king.has_value();
}

bool OnlineManager::MatchCommon(const Match& match) {
  matchFailure = {};
  const PlayerData& data = PlayerData::instance();
  if (!MakeHandDices() || !MakeKingTowers() || data.player.nickname.size() < Constants::shortestNickname)
    return false;
  currentGameMode = match.gameMode;
  currentDungeonId = match.dungeonId;
  currentDungeonLevel = match.dungeonLevel;
  BeginSearch();
  currentDeckCriticalDamage = data.criticalDamage();
  handlerAfterEnterRoomFail.Set(match.owner, match.afterFail);
  return true;
}

static double Now() { return World::Current().GetClock().LivedTime(); }

void OnlineManager::BeginSearch() {
  m_phase = Phase::Searching;
  m_searchBegin = Now();
}

bool OnlineManager::HasLostConnection() const {
  constexpr float kPatience = 15;
  return (m_phase == Phase::Meeting && !isReady()) ||
         (m_phase == Phase::Searching && Now() - m_searchBegin > kPatience);
}

/// A match has its own connection, to the region of its room.
Routine OnlineManager::DisconnectForMatch() {
  if (m_phase == Phase::Meeting) BeginSearch();
  RoomClient::Instance().Disconnect();
  co_await Until{[] { return RoomClient::Instance().IsDisconnected(); }};
}

/// Who finds no way to the rooms is told what keeps him from them.
Routine OnlineManager::ConnectForMatch(std::string region) {
  constexpr float kPause = 0.5f;
  SavedGame::Room = "";
  CustomRegion = std::move(region);
  const double end = Now() + Constants::longestWayToRooms;
  while (!isFullyReady()) {
    if (Now() > end) co_return GiveUpMatch();
    Connect();
    co_await Until{
        [this, end] { return isFullyReady() || RoomClient::Instance().IsDisconnected() || Now() > end; }};
    if (!isFullyReady()) co_await Seconds{kPause};
  }
  if (IsJoining()) m_phase = Phase::Meeting;
  Log("Connected!");
}

void OnlineManager::CreateRoom(const std::string& roomName, bool orJoinRoom) {
  RoomOptions options{.maxPlayers = Constants::maxPlayerCount,
                      .playerTtl = Constants::PhotonRoomPlayerTtl,
                      .emptyRoomTtl = Constants::PhotonEmptyRoomTtl,
                      .properties = {}};
  if (currentGameMode == GameMode::Mirror)
    options.properties = {{StringCache::MirrorDeckKey, WriteJson(MakeMirrorDeck())}};
  RoomClient& client = RoomClient::Instance();
  orJoinRoom ? client.JoinOrCreateRoom(roomName, std::move(options))
             : client.CreateRoom(roomName, std::move(options));
}

void OnlineManager::GiveUpMatch() {
  const Callback<> afterFail = handlerAfterEnterRoomFail.Take();
  CancelMatch(this, [afterFail] { afterFail(); });
}

// ---- Quick matches

bool OnlineManager::QuickMatch(const Match& match) {
  if (!MatchCommon(match)) return false;
  isWithFriend = isHost = false;
  quickMatchStartTimestamp = TimeHelper::NowTimestamp();
  Start(FindQuickMatch(), m_matchRoutine);
  return true;
}

static std::vector<std::string> CodesOf(const std::vector<RoomRegion>& regions) {
  std::vector<std::string> codes;
  for (const RoomRegion& region : regions) codes.push_back(region.code);
  return codes;
}

/// Dungeons are played with the nearest region only.
static WebRequest QuickMatchRequest(GameMode mode, const std::vector<RoomRegion>& regions) {
  const PlayerData& data = PlayerData::instance();
  RoomNameInfoGlobal::GlobalRequestParam request{.uid = PlayFabAuthService::PlayFabId,
                                                 .mode = std::string(NameOf(mode)),
                                                 .trophy = data.BattleTrophy(),
                                                 .winStreak = data.WinStreak(),
                                                 .dungeonId = OnlineManager::currentDungeonId,
                                                 .dungeonLevel = OnlineManager::currentDungeonLevel,
                                                 .regions = CodesOf(regions),
                                                 .appVersion = Application::current->version};
  if (mode != GameMode::Dungeon && request.trophy >= Constants::minTrophyForGlobalMatch)
    return RoomServiceRequest("/getroomnameglobal", WriteJson(request), Constants::sendWebRequestTimeout);
  const RoomNameInfo::RequestParam local{.uid = request.uid,
                                         .mode = request.mode,
                                         .trophy = request.trophy,
                                         .winStreak = request.winStreak,
                                         .dungeonId = request.dungeonId,
                                         .dungeonLevel = request.dungeonLevel,
                                         .targetRoomName = {},
                                         .region = request.regions.front(),
                                         .appVersion = request.appVersion};
  return RoomServiceRequest("/getroomname", WriteJson(local), Constants::sendWebRequestTimeout);
}

static std::string getRegionFromRoomName(const std::string& roomName, const std::string& otherwise) {
  std::string region = RoomName::Read(roomName).region;
  return region.empty() ? otherwise : region;
}

OnlineManager::MatchFailure OnlineManager::FailureOf(const WebReply& reply) {
  return reply.status == kNothingSaved ? MatchFailure::ServicesFull : MatchFailure::Unknown;
}

Routine OnlineManager::FindQuickMatch() {
  currentRoomNameInfo.reset();
  co_await DisconnectForMatch();
  while (IsJoining() && !currentRoomNameInfo) {
    const WebRequest request = QuickMatchRequest(currentGameMode, RegionsList);
    CrashReportExtensions::QuickMatchCustomKey("WebRequest", request.address);
    CrashReportExtensions::QuickMatchCustomKey("GameMode", NameOf(*currentGameMode));
    CrashReportExtensions::Log("web request");
    const WebCall call = SendWebRequest(request);
    co_await call;
    CrashReportExtensions::Log("web request responded");
    const auto info = ReadJson<RoomNameInfo>(call.Reply().bytes);
    if (!call.Reply().IsError() && info && info->success) {
      currentRoomNameInfo = info;
    } else {
      CrashReportExtensions::Log("api fail " + call.Reply().error + call.Reply().bytes);
      if (call.Reply().status == kSessionIsOver) RenewPhotonToken();
      matchFailure = FailureOf(call.Reply());
      if (matchFailure == MatchFailure::ServicesFull && Now() - m_searchBegin > Constants::longestWayToRooms)
        co_return GiveUpMatch();
      co_await Seconds{RoomNameInfo::waitSecForFail};
    }
  }
  if (IsJoining()) co_await JoinQuickMatch();
}

/// Whoever comes second leaves the first some time to make the room.
Routine OnlineManager::JoinQuickMatch() {
  const RoomNameInfo::Data place = currentRoomNameInfo->data;
  CrashReportExtensions::QuickMatchCustomKey("RoomName", place.roomName);
  co_await ConnectForMatch(getRegionFromRoomName(place.roomName, RegionsList.front().code));
  if (place.master) {
    if (IsJoining()) CreateRoom(place.roomName, false);
    co_return;
  }
  constexpr double kTimeToMake = Constants::maxWaitingTimeForJustCreatedRoom;
  const auto made = static_cast<std::int32_t>(place.createdAt / 1'000);
  const std::chrono::duration<double> age = -TimeHelper::LeftTicks(made);  // the services' clock may be ahead
  const double ready = Now() + std::clamp(kTimeToMake - age.count(), 0.0, kTimeToMake);
  co_await Until{[this, ready] { return !IsJoining() || Now() >= ready; }};
  if (IsJoining()) RoomClient::Instance().JoinRoom(place.roomName);
}

/// The search goes on, so the time since its beginning does too.
void OnlineManager::QuickMatchAgain() {
  const int start = quickMatchStartTimestamp;
  Leave(
      this, [this] { Start(FindQuickMatch(), m_matchRoutine); }, false);
  quickMatchStartTimestamp = start;
}

Routine OnlineManager::RetryQuickJoin() {
  co_await Seconds{RoomNameInfo::waitSecForFail};
  if (IsJoining()) RoomClient::Instance().JoinRoom(currentRoomNameInfo->data.roomName);
}

// ---- Matches with a friend

bool OnlineManager::FriendMatch(const Match& match, const FriendRoom& room) {
  if (!MatchCommon(match)) return false;
  isWithFriend = true;
  isHost = room.create;
  handlerAfterSucceedToCreateRoomForFriend.Set(match.owner, room.afterCreateRoomSuccess);
  handlerAfterSucceedToSyncWithFriend.Set(match.owner, room.afterSuccess);
  Start(FindFriendMatch(room.create, room.id, room.failRetryCount), m_matchRoutine);
  return true;
}

Routine OnlineManager::FindFriendMatch(bool create, std::string id, int failRetryCount) {
  Log(Format("friend match : {0} {1}", create, id));
  co_await DisconnectForMatch();
  friendRoomName.clear();
  co_await GetFriendRoom(std::move(id));
  if (friendRoomName.empty()) co_return;  // given up
  friendRoomJoinRetryCount = 0;
  roomJoinRetryMaxCount = failRetryCount;
  Log("Friend match : " + friendRoomName);
  co_await ConnectForMatch(getRegionFromRoomName(friendRoomName, RegionsList.front().code));
  create ? CreateRoom(friendRoomName, true) : void(RoomClient::Instance().JoinRoom(friendRoomName));
}

/// With a password the room is looked up, without one it gets one. Both are asked until the service answers.
Routine OnlineManager::GetFriendRoom(std::string id) {
  constexpr float kPause = 1;
  const std::string& user = *PlayFabAuthService::PlayFabId;
  const std::string mode(NameOf(*currentGameMode)), version = Application::current->version;
  while (IsJoining()) {
    const std::string region = RegionsList.front().code;
    const WebRequest request =
        id.empty()
            ? RoomServiceRequest("/createpasswordroom",
                                 WriteJson(CreatePasswordRoomInfo::RequestParam{user, mode, version, region}),
                                 Constants::sendWebRequestTimeout)
            : RoomServiceRequest("/checkpasswordroom",
                                 WriteJson(CheckPasswordRoomInfo::RequestParam{user, id, mode, version}),
                                 Constants::sendWebRequestTimeout);
    const WebCall call = SendWebRequest(request);
    co_await call;
    const auto use = [&](const std::string& password, const std::string& where) {
      roomIdForWithFriend = password;
      friendRoomName = GameModeHelper::GetRoomNameWF(where, version, currentGameMode, *currentDungeonId,
                                                     currentDungeonLevel, password);
    };
    if (id.empty()) {
      const auto made = ReadJson<CreatePasswordRoomInfo>(call.Reply().bytes);
      if (made && made->success) co_return use(made->data.password, region);
      if (made && made->data.tooMany) {
        matchFailure = MatchFailure::TooManyRooms;
        co_return GiveUpMatch();
      }
    } else if (const auto found = ReadJson<CheckPasswordRoomInfo>(call.Reply().bytes);
               found && found->success) {
      if (found->data.check) co_return use(id, found->data.region);
      Log("check password failed, reason = " + found->data.reason);
      co_return GiveUpMatch();
    }
    Log("The room service gave no answer to a friend match: " + call.Reply().error);
    if (call.Reply().status == kSessionIsOver) RenewPhotonToken();
    co_await Seconds{kPause};
  }
}

/// Where two are already, nobody waits. Whose battle still goes on there comes back into it.
Routine OnlineManager::RetryFriendJoin(RoomFailure code) {
  if (code == RoomFailure::Full) co_return GiveUpMatch();
  if (code == RoomFailure::InactiveMember) {
    SavedGame::Room = friendRoomName;
    co_return TryToRejoin(this, [this] { handlerAfterEnterRoomFail.Take()(); });
  }
  co_await Seconds{Constants::friendRoomJoinRetryInterval};
  if (!IsJoining()) co_return;
  if (++friendRoomJoinRetryCount > roomJoinRetryMaxCount) co_return GiveUpMatch();
  RoomClient::Instance().JoinRoom(friendRoomName);
}

// ---- What the rooms answer

/// The connection broke before the two had met: the player may just have been away. A battle that is being
/// loaded deals with that itself.
void OnlineManager::SearchAgain() {
  if (RoomClient::Instance().IsLoadingScene()) return;
  BeginSearch();
  Start(isWithFriend ? FindFriendMatch(false, roomIdForWithFriend, roomJoinRetryMaxCount) : FindQuickMatch(),
        m_matchRoutine);
}

void OnlineManager::OnCreateRoomFailed(RoomFailure, const std::string&) {
  if (!IsJoining()) return;
  Start(isWithFriend ? FindFriendMatch(true, {}, Constants::maxFriendRoomJoinRetryCount) : FindQuickMatch(),
        m_matchRoutine);
}

void OnlineManager::OnJoinRoomFailed(RoomFailure code, const std::string& message) {
  Log(Format("join fail : error code = [{0}] {1}", static_cast<int>(code), message));
  matchFailure = code == RoomFailure::Full                      ? MatchFailure::Taken
                 : code == RoomFailure::Missing && isWithFriend ? MatchFailure::FriendAway
                                                                : MatchFailure::Unknown;
  if (m_phase == Phase::Rejoining) {
    OnRejoinFailed(code);
  } else if (IsJoining() && isWithFriend) {
    Start(RetryFriendJoin(code), m_matchRoutine);
  } else if (IsJoining() && code != RoomFailure::Excluded && currentRoomNameInfo &&
             currentRoomNameInfo->failCount <= RoomNameInfo::maxFailCount) {
    ++currentRoomNameInfo->failCount;
    Start(RetryQuickJoin(), m_matchRoutine);
  } else if (IsJoining()) {
    Start(FindQuickMatch(), m_matchRoutine);
  }
}

void OnlineManager::OnJoinedRoom() {
  RoomClient& client = RoomClient::Instance();
  if (client.IsOffline()) return;
  if (m_phase == Phase::Rejoining) return OnRejoined();
  if (!IsJoining()) return void(client.LeaveRoom());  // it was cancelled on the way
  if (client.CurrentRoom()->MaxPlayers() == Constants::maxPlayerCount) {
    Start(AferJoinedRoom(), m_matchRoutine);
    return;
  }
  LogError("The room is not made for two players");
  client.CurrentRoom()->SetOpen(false);
  isWithFriend ? GiveUpMatch() : QuickMatchAgain();
}

// ---- The end of a match

/// Who was to be the opponent looks on at once.
void OnlineManager::TellOfCancellation() const {
  const Room* room = RoomClient::Instance().CurrentRoom();
  const std::string place = room                  ? room->Name()
                            : currentRoomNameInfo ? currentRoomNameInfo->data.roomName
                                                  : "";
  const CancelledMatch::RequestParam request{PlayFabAuthService::PlayFabId, place};
  SendAndForget(RoomServiceRequest("/cancelmatch", WriteJson(request), Constants::sendWebRequestTimeout),
                [](const WebReply&) {});
}

void OnlineManager::CancelMatch(const Referable* owner, std::function<void()> afterLeave) {
  if (RoomClient::Instance().IsLoadingScene()) return;
  const bool wasJoining = IsJoining();
  if (wasJoining && !isWithFriend) TellOfCancellation();
  m_matchRoutine.Stop();
  currentRoomNameInfo.reset();
  if (!wasJoining) return;
  m_phase = Phase::None;
  Leave(owner, std::move(afterLeave), false);
}

void OnlineManager::Leave(const Referable* owner, std::function<void()> afterLeave, bool eventLogging) {
  if (eventLogging) GamePlayEventLogging(false);
  SavedGame::Room = "";
  if (m_phase == Phase::Begun) m_phase = Phase::None;
  if (RoomClient::Instance().LeaveRoom()) {
    handlerAfterLeaveRoom.Set(owner, std::move(afterLeave));
  } else if (afterLeave) {
    afterLeave();
  }
  quickMatchStartTimestamp = 0;
}

void OnlineManager::OnLeftRoom() { handlerAfterLeaveRoom.Take()(); }

void OnlineManager::GamePlayEventLogging(bool start) const {
  const char* what = start ? "start" : "complete";
  EventParameters parameters;
  if (quickMatchStartTimestamp != 0)
    parameters = {{"time", TimeHelper::NowTimestamp() - quickMatchStartTimestamp}};
  AppService::Tracking().Event(ToLower(NameOf(*currentGameMode)) + "_" + what, parameters);
  if (currentGameMode == GameMode::Dungeon)
    AppService::Tracking().Event(
        Format("dungeon_{0}_{1}_{2}", *currentDungeonId, *currentDungeonLevel, what));
}

}  // namespace Viza
