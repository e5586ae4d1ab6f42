#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "core/kits/class_tracking.h"
#include "engine/event.h"
#include "engine/world_ref.h"
#include "online/asking.h"
#include "online/loading_states.h"
#include "online/rooms/room_callbacks.h"
#include "rules/battles/battle_types.h"

namespace Viza {

class MatchSearch;
struct FriendRoom;
struct Match;

/// The application's online session: from the sign-in to the rooms, and back into a battle after a lost
/// connection. It needs no screen: a bot's is the same. Who looks for an opponent is a MatchSearch.
///
/// This one's .cpp tells of the connection, battle_seat.cpp of the player's place in a battle.
class OnlineManager : public RoomCallbacks {
 public:
  static inline const WorldRef<OnlineManager> instance;
  void OnCreated() override;

  // ---- The way into the game
  /// A scene in which the player has arrived: connects, and opens his account unless it is open.
  void TakeUp();
  /// Starts the session, or takes it up again; with `reconnect` after a break.
  void InitAuth(bool reconnect);
  /// The account is open: now the player's record and the rooms.
  void DoAfterLoggedIn(bool reconnect);
  LoadingStates loadingState() const { return _loadingState; }
  void SetLoadingState(LoadingStates state);
  void InvokeLoadingStateChanged() { InvokeLoadingStateChanged(_loadingState); }
  /// For a step that isn't the session's own.
  void InvokeLoadingStateChanged(LoadingStates state) { OnLoadingStateChanged.Raise(state); }
  Event<LoadingStates> OnLoadingStateChanged;
  bool isReady() const;        // connected, with the player's record read
  bool isPhotonReady() const;  // rooms can be entered
  bool isFullyReady() const { return isReady() && isPhotonReady(); }
  /// False before the first sign-in to the rooms.
  bool JustTryToReconnectToPhoton();

  /// Ends the session and starts anew from the first scene, without the player's record. LoadResetScene keeps
  /// it, and doesn't fade.
  void Reset(const std::string& reason);
  void LoadResetScene(const std::string& reason);
  /// The same for another account: nothing of the one before goes on, also not in the rooms.
  Routine ResetForOtherAccount(std::string reason);
  bool isReset = false;     // the session has ended so, and nobody has taken it up again
  bool isReplaced = false;  // another window plays with this account; the first scene tells
  std::string resetScene = "HomeScene";
  /// Before the sign-in: opponents are looked for there, however near other regions are.
  void SetRegion(const std::string& code) {
    CustomRegion = code;
    RegionsList = {{code}};
  }

  /// The player wants to play there until the program ends: the session begins anew with a connection to it.
  void ChooseRegion(const std::string& code, const std::string& reason);
  /// The region codes of the room service, the preferred one first.
  std::vector<std::string> Regions() const;
  /// Empty before the first connection.
  static std::string ConnectedRegion();

  struct Banned {
    std::string reason, until;  // UTC, or "Indefinite"
  };
  std::optional<Banned> banned;

  // ---- The connection to the rooms. It keeps its region until somebody names another.
  void Connect();
  static Routine Disconnect();
  std::string CustomRegion;  // empty: the nearest

  // ---- Searches for a battle. Each ends the search, rejoin or reconnection under way; false when the
  // player's deck or name allows no game.
  bool QuickMatch(const Match& match);
  bool FriendMatch(const Match& match, const FriendRoom& room);
  /// Without a search under way it calls nothing. Once the battle's scene loads it is too late.
  void CancelMatch(const Referable* owner = nullptr, std::function<void()> afterLeave = {});
  bool IsJoining() const;
  bool HasLostConnection() const;  // the search, or it finds none
  Ref<MatchSearch> search;         // the last one

  // ---- The player's place in a battle
  /// The player stands in its scene. `searchedSince` is when his search began, or 0.
  void EnterBattle(int searchedSince);
  /// Back into the saved room.
  void TryToRejoin(const Referable* owner, std::function<void()> afterRejoinFail);
  /// Gives it up: the game is over for this player. At once when there is no room.
  void Leave(const Referable* owner, std::function<void()> afterLeave, bool eventLogging);
  /// Before the application sleeps: the other member goes on as master.
  static void DisconnectIfNeeded();
  /// Asks for the bot that has lost its place in this room.
  void RequestBotRejoin();
  /// The other member, while it is connected.
  static RoomMember* GetOpponentPlayer();
  /// Opens the battle of the current room. The master leads; the other follows into the same scene.
  void LoadLevel();
  void GamePlayEventLogging(bool start) const;
  bool IsWithFriend() const;  // in the last room
  /// The battle has its winner: a lost connection changes nothing any more.
  bool isBattleDecided = false;
  /// A battle of this mode comes: what covers its load gets ready.
  Event<GameMode> BattleComes;

  // ---- What the rooms tell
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

  // The way into the game
  void RequestPhotonToken();
  static void GetPlayerReady(const OnHeard& end);
  void OnRegionPingCompleted();
  Routine BeginAnew(std::string reason);
  void EndSignIn();
  void ResetCommon();
  Routine ConnectAfterDisconnected();

  bool MatchCommon(const Match& match);
  void EndSearch();  // without a word

  // Back into a battle
  Routine FindSeat();
  void RejoinSavedRoom();
  void OnRejoined();
  Routine ReturnToBattle();
  void OnRejoinFailed(RoomFailure code);
  void DoAfterRejoinFail();
  Routine TryAgainToRejoin();
  Routine RejoinWhenReady();

  LoadingStates _loadingState = LoadingStates::Initializing;
  std::vector<RoomRegion> RegionsList{{"asia", 1}, {"kr", 1}, {"usw", 1}};  // the nearest first
  std::string currentRoomNameCache, currentRegionCache;  // of the saved game, when the connection began

  enum class Seat {
    None,       // also while a search goes on
    Rejoining,  // back into the saved room
    Taken,      // until the player leaves the battle
  };
  Seat m_seat{};
  std::string m_lastRoom;   // that was entered
  int m_searchedSince = 0;  // for that battle; 0: nobody knows
  int rejoinRetryCount = 0;
  Callback<> handlerAfterLeaveRoom, handlerAfterRejoinFail;

  RoutineHandle m_matchRoutine;  // one for rejoins and reconnections: each ends the one before
  RoutineHandle m_playerRoutine, m_tokenRoutine;
};

}  // namespace Viza
