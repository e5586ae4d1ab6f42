#include "player/session/match_search.h"

#include <algorithm>

#include "core/content/wave_info_cache.h"
#include "engine/clock.h"
#include "engine/json.h"
#include "engine/log.h"
#include "online/rooms/room_client.h"
#include "online/service_transport.h"
#include "player/player_data.h"
#include "player/session/match_helper.h"
#include "player/session/online_manager.h"
#include "player/session/rejoin_info.h"
#include "rules/battles/room_name.h"
#include "rules/battles/string_cache.h"
#include "rules/constants/board.h"
#include "rules/constants/lobby.h"
#include "rules/constants/online.h"
#include "rules/random_number_gen.h"
#include "rules/towers/tower_helper.h"

namespace Viza {

OnlineManager& MatchSearch::Session() { return **OnlineManager::instance; }
double MatchSearch::CappedRealTime() { return World::Current().GetClock().CappedRealTime(); }

// ---- The player's deck

/// Reads the selected deck, with the class levels of the player's towers. Returns false if the deck is
/// incomplete or contains a tower that the player doesn't own.
bool MatchSearch::MakeHandDices() {
  const PlayerData& data = PlayerData::instance();
  const Deck* deck = data.CurrentDeck();
  if (!deck) return false;
  for (const VizaType type : deck->Dices) {
    if (std::ranges::count(currentHandDices, type, &HandViza::VizaType) > 0) continue;
    const auto owned = data.GetViza(type);
    if (!owned) return false;
    HandViza& tower = currentHandDices.emplace_back();
    static_cast<VizaPrototype&>(tower) = {type, owned->ClassLevel, owned->AcquiredAt};
    tower.PowerUp = 1;
    const auto& infos = data.additionalTowerInfos;
    const auto info = std::ranges::find(infos, type, &AdditionalTowerInfo::TowerType);
    if (info != infos.end()) tower.LimitedId = info->LimitedId;
  }
  return currentHandDices.size() == Constants::handVizaCount;
}

bool MatchSearch::MakeKingTowers() {
  const auto king = PlayerData::instance().GetKing(PlayerData::instance().CurrentDeck()->KingTower);
  if (king) currentKingTowers = {FieldKingTower{*king}};
  return king.has_value();
}

bool MatchSearch::Prepare(const Match& match) {
  const PlayerData& data = PlayerData::instance();
  m_isSharedGameJoiner = std::exchange(MatchHelper::IsSharedGameJoiner.Get(), false);
  if (!MakeHandDices() || !MakeKingTowers() || data.player.nickname.size() < Constants::kMinNicknameLength)
    return false;
  currentDeckCriticalDamage = data.criticalDamage();
  handlerAfterEnterRoomFail.Set(match.owner.Get(), match.afterFail);
  m_match = match;
  // Updates the dungeons' waves. The server checks the result against its own waves, so the client needs the
  // same.
  if (match.gameMode == GameMode::Dungeon) WaveInfoCache::instance()->UpdateHashcodes();
  return true;
}

// ---- Connecting, and creating a room

void MatchSearch::EnterSearchStage() {
  m_stage = Stage::Searching;
  m_roomWaitStartedAt = CappedRealTime();
}

bool MatchSearch::HasLostConnection() const {
  constexpr float kSearchTimeoutSeconds = 15;
  return m_stage == Stage::Searching && CappedRealTime() - m_roomWaitStartedAt > kSearchTimeoutSeconds;
}

std::string MatchSearch::getRegionFromRoomName(const std::string& roomName) {
  std::string region = RoomName::Parse(roomName).region;
  return region.empty() ? Session().Regions().front() : region;
}

/// Closes the connection, because each match uses a new one.
Routine MatchSearch::Disconnect() {
  if (m_stage == Stage::Connected) EnterSearchStage();
  co_await OnlineManager::Disconnect();
}

/// Connects to the rooms of a region. Gives up after some time, so that the player is shown why the rooms
/// can't be reached.
Routine MatchSearch::ConnectForMatch(std::string region) {
  constexpr float kRetryPauseSeconds = 0.5f;
  RejoinInfo::Room = "";
  Session().CustomRegion = std::move(region);
  const double end = CappedRealTime() + Constants::kRoomConnectionTimeoutSeconds;
  while (!Session().isFullyReady()) {
    if (CappedRealTime() > end) co_return GiveUp();
    Session().Connect();
    co_await Until{[end] {
      return Session().isFullyReady() || RoomClient::Instance().IsDisconnected() || CappedRealTime() > end;
    }};
    if (!Session().isFullyReady()) co_await Seconds{kRetryPauseSeconds};
  }
  m_stage = Stage::Connected;
  Log("Connected!");
}

/// Creates the random deck that both players will use.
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

void MatchSearch::CreateRoom(const std::string& roomName, bool orJoinRoom) const {
  RoomOptions options{.maxPlayers = Constants::maxPlayerCount,
                      .playerTtl = Constants::PhotonRoomPlayerTtl,
                      .emptyRoomTtl = Constants::PhotonEmptyRoomTtl,
                      .properties = {}};
  if (m_match.gameMode == GameMode::Mirror)
    options.properties = {{StringCache::MirrorDeckKey, WriteJson(MakeMirrorDeck())}};
  RoomClient& client = RoomClient::Instance();
  orJoinRoom ? client.JoinOrCreateRoom(roomName, std::move(options))
             : client.CreateRoom(roomName, std::move(options));
}

// ---- Events of the room service

/// Searches again. A host opens the same room again, because the friend may already have its password.
void MatchSearch::OnDisconnected() {
  constexpr double kExtraSecondsForHost = 15;  // the friend may be joining the room
  if (m_stage != Stage::Connected || RoomClient::Instance().IsLoadingScene()) return;
  StartSearch();
  if (m_role == Role::Host) m_roomWaitStartedAt += kExtraSecondsForHost;
}

void MatchSearch::StartSearch() {
  EnterSearchStage();
  StartRoutine(IsWithFriend() ? FindFriendMatch() : FindQuickMatch(), m_routine);
}

/// Leaves the room, and then searches again, unless the search has ended meanwhile.
void MatchSearch::LeaveRoomAndSearchAgain() {
  const auto searchAgain = [this] {
    if (IsRunning()) StartRoutine(IsWithFriend() ? RetryFriendMatch() : FindQuickMatch(), m_routine);
  };
  Session().Leave(this, searchAgain, false);
}

void MatchSearch::OnCreateRoomFailed() {
  if (IsWithFriend()) roomJoinRetryMaxCount = Constants::maxFriendRoomJoinRetryCount;
  roomIdForWithFriend.clear();
  StartSearch();
}

void MatchSearch::OnJoinedRoom() {
  Room& room = *RoomClient::Instance().CurrentRoom();
  if (room.MaxPlayers() == Constants::maxPlayerCount) {
    StartRoutine(AferJoinedRoom(), m_routine);
    return;
  }
  LogError("The room isn't for two players");
  room.SetOpen(false);
  IsWithFriend() ? GiveUp() : LeaveRoomAndSearchAgain();
}

void MatchSearch::OnJoinRoomFailed(RoomFailure code) {
  failure = code == RoomFailure::Full                        ? MatchFailure::RoomFull
            : code == RoomFailure::Missing && IsWithFriend() ? MatchFailure::FriendAway
            : code == RoomFailure::Closed && IsWithFriend()  ? MatchFailure::FriendLeftRoom
                                                             : MatchFailure::Unknown;
  const bool canRetryRoom =
      currentRoomNameInfo && currentRoomNameInfo->failCount <= RoomNameInfo::maxFailCount;
  if (IsWithFriend()) {
    StartRoutine(RetryFriendJoin(code), m_routine);
  } else if (code != RoomFailure::Excluded && canRetryRoom) {
    ++currentRoomNameInfo->failCount;
    StartRoutine(RetryQuickJoin(), m_routine);
  } else {
    StartRoutine(FindQuickMatch(), m_routine);
  }
}

MatchFailure MatchSearch::FailureOf(int status) {
  return status == kStatusCannotSave ? MatchFailure::ServerStorageFull : MatchFailure::Unknown;
}

// ---- The end of the search

/// Cancels the search, leaves the room, and then calls the match's `afterFail`.
void MatchSearch::GiveUp() {
  const Callback<> afterFail = handlerAfterEnterRoomFail.Take();
  Session().CancelMatch(this, [afterFail] { afterFail(); });
}

void MatchSearch::Cancel() {
  if (!IsWithFriend()) SendCancelRequest();
  End();
}

void MatchSearch::End() {
  m_stage = Stage::Idle;
  m_routine.Stop();
}

}  // namespace Viza
