// From the room to the battle: both players exchange their decks and open the scene together.
#include "core/platform/crash_report_extensions.h"
#include "core/sound/background_music.h"
#include "engine/json.h"
#include "engine/stage.h"
#include "online/rooms/room_client.h"
#include "player/backend/room_service_request.h"
#include "player/player_data.h"
#include "player/session/current_game.h"
#include "player/session/match_search.h"
#include "player/session/online_manager.h"
#include "player/session/player_properties.h"
#include "rules/battles/handshake.h"
#include "rules/battles/room_name.h"
#include "rules/constants/board.h"
#include "rules/constants/online.h"
#include "rules/for_debug.h"
#include "rules/random_number_gen.h"

namespace Viza {

static constexpr float kPollIntervalSeconds = 0.05f;
// Only reached with a bot or without a connection: between players, the server ends the handshake earlier.
static constexpr float kHandshakeTimeoutSeconds = 20;

static Room* CurrentRoom() { return RoomClient::Instance().CurrentRoom(); }

/// Returns the other player, or null. In the debug mode for a single player, returns the local player.
static RoomMember* Partner() {
  if (ForDebug::devSingleMode) return CurrentRoom() ? CurrentRoom()->LocalMember() : nullptr;
  return OnlineManager::GetOpponentPlayer();
}

Routine MatchSearch::AferJoinedRoom() {
  if (IsWithFriend()) handlerAfterSucceedToCreateRoomForFriend(roomIdForWithFriend);
  // Whether the battle's scene was loaded, but couldn't be opened. Another attempt would fail in the same
  // way.
  const auto hasSceneFailed = [] { return RoomClient::Instance().SceneLoadProgress() == 1; };
  const auto isPartnerGone = [this] {
    return !Partner() || Partner()->ActorNumber() != m_partnerActorNumber;
  };
  do {
    co_await SynchronizePlayers();
  } while (IsRunning() && m_role == Role::Host && CurrentRoom() && !hasSceneFailed() && isPartnerGone());
  if (IsRunning()) {
    const bool searchesAgain = m_role != Role::Host && !hasSceneFailed();
    // The friend may have lost the connection and may still return.
    if (searchesAgain && m_role == Role::Guest) failure = MatchFailure::FriendAway;
    co_return searchesAgain ? LeaveRoomAndSearchAgain() : GiveUp();
  }
  if (IsWithFriend()) {
    Session().GamePlayEventLogging(true);  // the start of a match with a friend is logged twice
    handlerAfterSucceedToSyncWithFriend();
  }
  Session().GamePlayEventLogging(true);
  if (BackgroundMusic* music = BackgroundMusic::instance()) music->LowerVolume();
}

/// Whether the partner of this handshake is still present, and there is time left.
bool MatchSearch::IsHandshakeRunning() const {
  return Partner() && Partner()->ActorNumber() == m_partnerActorNumber &&
         CappedRealTime() < m_handshakeEndsAt;
}

Routine MatchSearch::WaitUntilPartner(std::function<bool(const RoomMember&)> test) {
  while (IsHandshakeRunning() && !test(*Partner())) co_await Seconds{kPollIntervalSeconds};
}

/// Prepares the battle with the other player, and begins it. Both clients go through the same steps and wait
/// for each other.
Routine MatchSearch::SynchronizePlayers() {
  using namespace PlayerProperties;
  SetInitLevel(*CurrentRoom()->LocalMember(), HandshakeRule::Level::Entered);
  co_await (IsWithFriend() ? WaitForFriend() : WaitForOpponent());
  if (!Partner()) co_return;
  m_partnerActorNumber = Partner()->ActorNumber();
  m_handshakeEndsAt = CappedRealTime() + kHandshakeTimeoutSeconds;
  // In a dungeon, friends play the lower of their levels. The room's name contains it.
  currentDungeonLevel = RoomName::Parse(CurrentRoom()->Name()).dungeon.level;

  ClearProperties(*CurrentRoom()->LocalMember());
  co_await WaitUntilPartner(IsCleared);
  if (!IsHandshakeRunning()) co_return;
  SetInitLevel(*CurrentRoom()->LocalMember(), HandshakeRule::Level::Cleared);
  co_await WaitUntilPartner(
      [](const RoomMember& player) { return GetInitLevel(player) == HandshakeRule::Level::Cleared; });
  if (!IsHandshakeRunning()) co_return;

  if (m_match.adaptBotToOpponent) {
    // Limited, because the opponent may be waiting for this player in the same way.
    constexpr float kMaxWaitSeconds = 5;
    const double end = CappedRealTime() + kMaxWaitSeconds;
    co_await WaitUntilPartner(
        [end](const RoomMember& player) { return IsInited(player) || CappedRealTime() > end; });
    if (IsHandshakeRunning()) co_await m_match.adaptBotToOpponent();
  }
  if (!IsHandshakeRunning()) co_return;
  if (m_match.gameMode == GameMode::Mirror && !TryUseMirrorDeck()) co_return;
  PublishBattleProfile();
  co_await WaitUntilPartner(
      [](const RoomMember& player) { return IsInited(player) && IsInited(*CurrentRoom()->LocalMember()); });
  if (!IsHandshakeRunning()) co_return;
  if (!CheckUserIds(*Partner())) {
    LogError("Invalid User Id!");
    co_return GiveUp();
  }
  SetInitLevel(*CurrentRoom()->LocalMember(), HandshakeRule::Level::Published);
  co_await WaitUntilPartner(
      [](const RoomMember& player) { return GetInitLevel(player) == HandshakeRule::Level::Published; });
  if (IsHandshakeRunning()) co_await BeginBattle();
}

/// Seeds the random numbers, differently for each player but reproducibly.
static void SeedRandomNumbers(const Room& room) {
  const auto seed = static_cast<std::uint32_t>(room.NameHash()) +
                    static_cast<std::uint32_t>(room.LocalMember()->ActorNumber());
  RandomNumberGen::Refresh(static_cast<std::int32_t>(seed));
}

Routine MatchSearch::BeginBattle() {
  SeedRandomNumbers(*CurrentRoom());
  Session().BattleLoading.Raise(m_match.gameMode);
  Session().LoadLevel();
  const auto hasLeftLobby = [] { return World::Current().GetStage().SceneName() != "MainScene"; };
  const RoomClient& client = RoomClient::Instance();
  while (!hasLeftLobby() &&
         (client.IsLoadingScene() || (client.SceneLoadProgress() == 0 && IsHandshakeRunning())))
    co_await NextFrame{};
  if (!hasLeftLobby()) co_return;  // the partner has left or is too slow, or the scene couldn't be opened
  m_stage = Stage::BattleOpened;
  Session().OnBattleOpened(quickMatchStartTimestamp);
}

// ---- Waiting for the opponent

/// Waits until an opponent has entered the room. Meanwhile, regularly requests the room's name again, because
/// the server may have found a better room or forgotten this one. Unless the reply contains the same name, a
/// new search begins, without delay if an opponent waits in another room. If the server can't save anything,
/// the search ends.
Routine MatchSearch::WaitForOpponent() {
  const std::string roomName = CurrentRoom()->Name();
  const int pollsPerRequest =
      static_cast<int>(Constants::maxWaitingTimeForRoomCreaterWhenNewRoomCreated / kPollIntervalSeconds);
  while (CurrentRoom() && !Partner()) {
    co_await CheckRoomNameChanged();
    if (failure == MatchFailure::ServerStorageFull && !Partner()) co_return GiveUp();
    const bool hasAssignedRoom = currentRoomNameInfo.has_value();
    const bool isAssignedToOtherRoom = hasAssignedRoom && currentRoomNameInfo->data.roomName != roomName;
    for (int i = 0; i <= pollsPerRequest && !isAssignedToOtherRoom && CurrentRoom() && !Partner(); ++i)
      co_await Seconds{kPollIntervalSeconds};
    if (Partner() || (hasAssignedRoom && !isAssignedToOtherRoom)) continue;
    Log("need quick match again");
    co_return;
  }
}

/// The host waits until the friend arrives. A guest doesn't wait in an empty room, because the host should be
/// there.
Routine MatchSearch::WaitForFriend() {
  while (m_role == Role::Host && CurrentRoom() && !Partner()) co_await Seconds{kPollIntervalSeconds};
}

Routine MatchSearch::CheckRoomNameChanged() {
  currentRoomNameInfo.reset();
  RoomNameInfo::RequestParam request = MakeRoomRequest(RoomClient::Instance().Region());
  request.onlyCheck = true;
  CrashReportExtensions::Log("web request #2");
  const WebCall call = SendWebRequest(
      MakeRoomServiceRequest("/getroomname", WriteJson(request), Constants::sendWebRequestTimeout));
  co_await call;
  OnRoomNameReply(call.Reply());
}

// ---- The player's data for the opponent

/// Uses the deck of the room, which both players share in a mirror game. Returns false if it isn't valid.
bool MatchSearch::TryUseMirrorDeck() {
  const auto deck =
      ReadJson<MirrorModeDeckInfo>(CurrentRoom()->Properties().Get<std::string>(StringCache::MirrorDeckKey));
  if (!deck || deck->handDices.size() != Constants::handVizaCount) return false;
  currentHandDices = deck->handDices;
  currentKingTowers = {deck->kingTower};
  currentDeckCriticalDamage = deck->criticalDamage;
  return true;
}

void MatchSearch::PublishBattleProfile() const {
  const Room& room = *CurrentRoom();
  const PlayerData& data = PlayerData::instance();
  const bool countsByMode = m_match.gameMode == GameMode::Mirror || m_match.gameMode == GameMode::Dungeon;
  BattleProfile profile{.handDices = currentHandDices,
                        .kingTowers = currentKingTowers,
                        .nickName = data.player.nickname,
                        .trophy = data.BattleTrophy(),
                        .winCount = countsByMode ? data.GetWinByMode(m_match.gameMode) : data.Win(),
                        .loseCount = countsByMode ? data.GetLoseByMode(m_match.gameMode) : data.Lose(),
                        .winStreak = countsByMode ? data.GetStreakByMode(m_match.gameMode) : data.WinStreak(),
                        .criticalDamage = currentDeckCriticalDamage,
                        .passQuorinPurchased = data.season.PassQuori,
                        .clanData = ClanComponent::Data,
                        .countryCode = data.CountryCode(),
                        .isSharedGameJoiner = m_isSharedGameJoiner,
                        .adBuff = data.inAppAd.adBuff};
  if (m_match.adjustBotProfile) m_match.adjustBotProfile(profile);
  PlayerProperties::InitProperties(*room.LocalMember(), profile);
}

}  // namespace Viza
