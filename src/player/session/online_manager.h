#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/device/web.h"
#include "engine/event.h"
#include "engine/world_ref.h"
#include "online/loading_states.h"
#include "online/rooms/room_callbacks.h"
#include "online/rooms/room_name_records.h"
#include "player/lobby/battle_arena_notifier.h"
#include "player/session/battle_profile.h"
#include "rules/battles/battle_types.h"
#include "rules/towers/tower_records.h"

namespace Viza {

/// The application's online session: from the sign-in to a room with an opponent, and back into it after a
/// lost connection. It needs no screen: a bot's is the same.
///
/// Each file of its operations tells one chapter: this one's .cpp the way into the game, then matchmaking,
/// handshake, rejoin and leaderboards.
class OnlineManager : public RoomCallbacks {
 public:
  static inline const WorldRef<OnlineManager> instance;

  // ---- The game that is being joined or played
  static inline PerWorld<GameMode> currentGameMode = GameMode::Battle;
  static inline PerWorld<std::string> currentDungeonId = std::string("1");
  static inline PerWorld<int> currentDungeonLevel = 0;
  std::vector<HandViza> currentHandDices;
  std::vector<FieldKingTower> currentKingTowers;
  int currentDeckCriticalDamage = 0;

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

  /// Ends the session and starts anew from the first scene; LoadResetScene without a fade.
  void Reset(const std::string& reason);
  void LoadResetScene(const std::string& reason);
  /// The same for another account: nothing of the one before goes on, also not in the rooms.
  Routine ResetForOtherAccount(std::string reason);
  bool isReset = false;     // it has happened, and nobody has taken it up again
  bool isReplaced = false;  // another window plays with this account; the first scene tells
  std::string resetScene = "HomeScene";
  bool noReconnect = false;  // the connection is given up on purpose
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

  // ---- Matches. Both end the match, rejoin or reconnection under way, and are false when the player's deck
  // or name allows no game.
  struct Match {
    GameMode gameMode = GameMode::Battle;
    std::string dungeonId;
    int dungeonLevel = 0;
    const Referable* owner = nullptr;  // of all callbacks, each of which may be absent
    std::function<void()> afterFail;   // the match gives up
  };
  struct FriendRoom {
    bool create = false;
    std::string id;  // the password that opens the room
    int failRetryCount = 0;
    std::function<void(const std::string& id)> afterCreateRoomSuccess;
    std::function<void()> afterSuccess;
  };
  bool QuickMatch(const Match& match);
  bool FriendMatch(const Match& match, const FriendRoom& room);
  /// What keeps the match from a battle, or has made it give up, as far as that is known. The next one begins
  /// without.
  enum class MatchFailure {
    Unknown,
    Taken,         // two are in the friend's room already
    FriendAway,    // the code is right, and nobody answers behind it
    TooManyRooms,  // for friends: no other is opened at the moment
    ServicesFull,  // nobody can come, for nothing can be saved
  };
  MatchFailure matchFailure{};
  /// Without a match under way it calls nothing. Once the battle's scene loads it is too late.
  void CancelMatch(const Referable* owner = nullptr, std::function<void()> afterLeave = {});
  /// Gives up the place in the room: the game is over for this player. At once when there is no room.
  void Leave(const Referable* owner, std::function<void()> afterLeave, bool eventLogging);
  bool IsJoining() const { return m_phase == Phase::Searching || m_phase == Phase::Meeting; }
  /// The match has lost its connection, or finds none.
  bool HasLostConnection() const;
  /// The last match was one with a friend.
  bool IsWithFriend() const { return isWithFriend; }

  // ---- Back into a room
  void TryToRejoin(const Referable* owner, std::function<void()> afterRejoinFail);
  /// False before the first sign-in to the rooms.
  bool JustTryToReconnectToPhoton();
  /// Before the application sleeps: the other member goes on as master.
  static void DisconnectIfNeeded();
  /// Asks for the bot that has lost its place in this room.
  void RequestBotRejoin();

  /// For a player who dresses for the opponent: once that one is ready, `chooseDress` takes its time, and
  /// `dress` then changes what this player is about to tell.
  std::function<Routine()> chooseDress;
  std::function<void(BattleProfile& profile)> dress;

  // ---- For the battle in the room
  /// The other member, while it is connected.
  static RoomMember* GetOpponentPlayer();
  /// The battle has its winner: a lost connection changes nothing any more.
  bool isResultStage = false;
  /// A battle of this mode comes: what covers its load gets ready.
  Event<GameMode> BattleComes;

  // ---- Leaderboards. The caller runs these; an answer comes as an event.
  Routine GetLocalLeaderboard(LocalLeaderboardRequestType type, std::string group_key);
  Routine GetWeeklyDungeonLeaderboard(std::string groupKey);
  Routine GetWeeklyClanDungeonLeaderboard(std::string groupKey);
  Event<const BattleArenaNotifier::BattleArenaData&> BattleArenaDataReceived;
  Event<> LocalLeaderboardNewAllocated;
  Event<const std::vector<WeeklyDungeonLeaderboardRow>&> WeeklyDungeonLeaderboardReceived,
      WeeklyClanDungeonLeaderboardReceived;

  // ---- What the rooms tell
  void OnCreated() override;
  void OnConnected() override;
  void OnRegionListReceived() override;
  void OnConnectedToMaster() override;
  void OnDisconnected(DisconnectCause cause) override;
  void OnCreateRoomFailed(RoomFailure, const std::string&) override;
  void OnJoinedRoom() override;
  void OnJoinRoomFailed(RoomFailure code, const std::string& message) override;
  void OnLeftRoom() override;

 private:
  /// How far the way into a battle has led.
  enum class Phase {
    None,
    Searching,  // for a room: the connection changes to its region
    Meeting,    // connected there: both enter the room and show their decks
    Begun,      // until the player leaves it
    Rejoining,  // back into the saved room
  };

  // The way into the game
  void RequestPhotonToken();
  /// After some days the rooms know the player no more. Asking for a new token renews the session too.
  void RenewPhotonToken();
  void AuthenticateWithPhoton(const std::string& token);
  void Connect();
  void OnRegionPingCompleted();
  Routine BeginAnew(std::string reason);
  void SetPlayerDataReady();
  void OnErrorPlayerDataReady();
  void ResetCommon();

  // Matchmaking
  bool MatchCommon(const Match& match);
  void BeginSearch();
  bool MakeHandDices();
  bool MakeKingTowers();
  Routine DisconnectForMatch();
  Routine ConnectForMatch(std::string region);
  Routine FindQuickMatch();
  Routine JoinQuickMatch();
  void QuickMatchAgain();
  void SearchAgain();
  Routine FindFriendMatch(bool create, std::string id, int failRetryCount);
  Routine GetFriendRoom(std::string id);
  Routine RetryFriendJoin(RoomFailure code);
  Routine RetryQuickJoin();
  static MatchFailure FailureOf(const WebReply& reply);
  void CreateRoom(const std::string& roomName, bool orJoinRoom);
  void GiveUpMatch();
  void TellOfCancellation() const;
  void GamePlayEventLogging(bool start) const;

  // Handshake
  Routine AferJoinedRoom();
  Routine SynchronizePlayers();
  Routine WaitForOpponent();
  Routine CheckRoomNameChanged();
  bool IsMatching() const;
  Routine WaitWhileMatching(std::function<bool(const RoomMember& opponent)> test);
  bool TakeMirrorDeck();
  void PublishPlayer();
  Routine BeginBattle();
  static void LoadLevel();

  // Rejoin
  void RejoinSavedRoom();
  void OnRejoined();
  Routine ReturnToBattle();
  void OnRejoinFailed(RoomFailure code);
  void DoAfterRejoinFail();
  Routine TryAgainToRejoin();
  Routine RejoinWhenReady();
  Routine ConnectAfterDisconnected();

  Routine SendLambda(WebRequest request, std::function<void(const std::string&)> onSuccess);

  LoadingStates _loadingState = LoadingStates::Initializing;
  std::string CustomRegion;  // where to connect; empty: the nearest
  std::vector<RoomRegion> RegionsList{{"asia", 1}, {"kr", 1}, {"usw", 1}};  // the nearest first
  std::string currentRoomNameCache, currentRegionCache;  // of the saved game, when the connection began

  Phase m_phase = Phase::None;
  bool isWithFriend = false, isHost = false;  // of a friend's room
  std::optional<RoomNameInfo> currentRoomNameInfo;
  std::string roomIdForWithFriend, friendRoomName;
  int friendRoomJoinRetryCount = 0, roomJoinRetryMaxCount = 0, rejoinRetryCount = 0;
  int quickMatchStartTimestamp = 0;
  Callback<> handlerAfterEnterRoomFail, handlerAfterLeaveRoom, handlerAfterRejoinFail,
      handlerAfterSucceedToSyncWithFriend;
  Callback<const std::string&> handlerAfterSucceedToCreateRoomForFriend;

  double m_searchBegin = 0;   // of the search for a room
  int m_partner = 0;          // the member with whom the handshake began
  double m_handshakeEnd = 0;  // by then both must be through

  RoutineHandle m_matchRoutine;  // one for matches, rejoins and reconnections: each ends the one before
  RoutineHandle m_retryRoutine, m_tokenRoutine;
};

}  // namespace Viza
