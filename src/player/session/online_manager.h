#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/platform/class_tracking.h"
#include "engine/event.h"
#include "engine/world_ref.h"
#include "online/loading_states.h"
#include "online/retry.h"
#include "online/rooms/room_callbacks.h"
#include "rules/battles/battle_types.h"

namespace Viza {

class MatchSearch;
struct FriendRoom;
struct Match;

/// The player's online session. Signs in, connects to the rooms, and returns to a battle after a lost
/// connection. It needs no screen, so bots use it too. MatchSearch searches for another player.
///
/// online_manager_battle.cpp contains the functions for the player's place in a battle.
class OnlineManager : public RoomCallbacks {
 public:
  static inline const WorldRef<OnlineManager> instance;
  void OnCreated() override;

  // ---- The session and its region
  void StartOrResumeSession();
  /// Starts the session. With `reconnect`, continues it: connects to the rooms again if necessary, and reads
  /// the account again.
  void InitAuth(bool reconnect);
  /// Call this after the sign-in. Loads the player's records and connects to the rooms.
  void DoAfterLoggedIn(bool reconnect);
  LoadingStates loadingState() const { return _loadingState; }
  void SetLoadingState(LoadingStates state);
  void InvokeLoadingStateChanged() { InvokeLoadingStateChanged(_loadingState); }
  /// Reports a step of the title screen, without changing the state of the session.
  void InvokeLoadingStateChanged(LoadingStates state) { OnLoadingStateChanged.Raise(state); }
  Event<LoadingStates> OnLoadingStateChanged;
  bool isReady() const;        // connected, and the player's records are loaded
  bool isPhotonReady() const;  // the client can enter rooms
  bool isFullyReady() const { return isReady() && isPhotonReady(); }
  /// Connects to the rooms if necessary. Returns false if the client has no identity for them.
  bool JustTryToReconnectToPhoton();

  /// Ends the session and restarts with the first scene. Reset also clears most of the player's records in
  /// this client. LoadResetScene keeps them, and doesn't fade.
  void Reset(const std::string& reason);
  void LoadResetScene(const std::string& reason);
  /// Like Reset, for a change or deletion of the account. First discards the client's identity for the rooms,
  /// and disconnects from them.
  Routine ResetForOtherAccount(std::string reason);
  bool isReset = false;                 // true after these functions, until StartOrResumeSession()
  bool isAccountUsedElsewhere = false;  // another client uses the account; the first scene informs the player
  std::string resetScene = "HomeScene";
  /// Call this before the sign-in. The session then uses this region, even if others are nearer.
  void SetRegion(const std::string& code) {
    CustomRegion = code;
    RegionsList = {{code}};
  }

  /// Call this when the player chooses a region. Restarts the session with a connection to it. The choice
  /// isn't saved.
  void ChooseRegionAndRestart(const std::string& code, const std::string& reason);
  /// The codes of the room service's regions, the preferred one first.
  std::vector<std::string> Regions() const;
  /// The region of the current or last connection. Empty before the first one.
  static std::string ConnectedRegion();

  struct Banned {
    std::string reason, until;  // `until` is in UTC, or "Indefinite"
  };
  std::optional<Banned> banned;

  // ---- The connection to the rooms
  void Connect();
  static Routine Disconnect();
  // The region to use if no game is saved; empty: the nearest. Each connection sets it to its own region.
  std::string CustomRegion;

  // ---- Searches for a battle. QuickMatch and FriendMatch begin a search, and stop a running search, rejoin
  // or reconnection. If the player's deck or name isn't valid for a game, they return false instead.
  bool QuickMatch(const Match& match);
  bool FriendMatch(const Match& match, const FriendRoom& room);
  /// Cancels the search and leaves its room. Does nothing without a running search, or if the battle is
  /// already being loaded.
  void CancelMatch(const Referable* owner = nullptr, std::function<void()> afterLeave = {});
  bool IsJoining() const;
  /// Whether the search has had no connection for too long.
  bool HasSearchLostConnection() const;
  Ref<MatchSearch> search;  // the current or last search

  // ---- The player's place in a battle
  /// Call this once the battle's scene is open. `searchStartedAt` is in Unix seconds, or 0.
  void OnBattleOpened(int searchStartedAt);
  /// Returns to the player's battle. If there is none, or this fails, calls `afterRejoinFail`.
  void TryToRejoin(const Referable* owner, std::function<void()> afterRejoinFail);
  /// Leaves the room. If its battle has begun, the game is over for this player. Calls `afterLeave`
  /// afterwards, or at once if the player isn't in a room.
  void Leave(const Referable* owner, std::function<void()> afterLeave, bool eventLogging);
  /// If this client is the master of the room, makes the other member the master. Call this before the
  /// application sleeps or closes.
  static void DisconnectIfNeeded();
  /// Asks the server to bring back the room's bot, which has lost its connection.
  void RequestBotRejoin();
  /// The other member, or null if they aren't connected.
  static RoomMember* GetOpponentPlayer();
  /// Opens the scene of the current room's battle. Only works for the master of the room; the other member's
  /// client follows.
  void LoadLevel();
  void GamePlayEventLogging(bool start) const;
  bool IsWithFriend() const;  // whether the last room was for friends
  /// The battle has been decided, so a lost connection doesn't matter any more.
  bool isBattleDecided = false;
  /// Raised with the battle's mode before the battle is loaded, to prepare the loading screen.
  Event<GameMode> BattleLoading;

  // ---- Events of the room service
  void OnConnected() override;
  void OnRegionListReceived() override;
  void OnConnectedToMaster() override;
  void OnDisconnected(DisconnectCause cause) override;
  void OnCreateRoomFailed(RoomFailure, const std::string&) override;
  void OnJoinedRoom() override;
  void OnJoinRoomFailed(RoomFailure code, const std::string& message) override;
  void OnLeftRoom() override;

 private:
  static constexpr ClassTracking Track{"OnlineManager"};

  // Signing in, connecting and restarting
  void RequestPhotonToken();
  static void RegisterOrValidateAccount(const RequestCallback& end);
  void OnRegionPingCompleted();
  Routine RestartSession(std::string reason);
  void ResetSession();
  void ResetCommon();
  Routine ConnectAfterDisconnected();

  bool MatchCommon(const Match& match);
  void EndSearch();  // doesn't inform the server

  // Returning to a battle
  Routine FindAndRejoinBattle();
  void RejoinSavedRoom();
  void OnRejoined();
  Routine ReturnToBattle();
  void OnRejoinFailed(RoomFailure code);
  void DoAfterRejoinFail();
  Routine RetryRejoin();
  Routine RejoinWhenReady();

  LoadingStates _loadingState = LoadingStates::Initializing;
  // The preferred region is first. This is the chosen region, or otherwise the nearest one as soon as it is
  // known.
  std::vector<RoomRegion> RegionsList{{"asia", 1}, {"kr", 1}, {"usw", 1}};
  std::string currentRoomNameCache, currentRegionCache;  // room and region of the saved game, set by Connect

  enum class BattlePresence {
    None,       // not in a battle; also during a search
    Rejoining,  // returning to a battle
    InBattle,   // in a battle
  };
  BattlePresence m_battlePresence{};
  std::string m_lastRoomName;
  int m_searchStartedAt = 0;  // when the search for this battle began, in Unix seconds; 0: unknown
  int rejoinRetryCount = 0;
  Callback<> handlerAfterLeaveRoom, handlerAfterRejoinFail;

  // runs a rejoin, a reconnection or a change of the region; a new one stops the previous one
  RoutineHandle m_matchRoutine;
  RoutineHandle m_registrationRoutine, m_tokenRoutine;
};

}  // namespace Viza
