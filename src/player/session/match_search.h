#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/device/web.h"
#include "engine/event.h"
#include "engine/routine.h"
#include "online/retry.h"
#include "online/rooms/match_requests.h"
#include "online/rooms/room_messages.h"
#include "player/session/battle_profile.h"
#include "rules/battles/battle_types.h"
#include "rules/towers/tower_records.h"

namespace Viza {

class OnlineManager;
class RoomMember;

/// The game that a player wants to play, and the callbacks for the search.
struct Match {
  GameMode gameMode = GameMode::Battle;
  std::string dungeonId;
  int dungeonLevel = 0;
  Ref<const Referable> owner;       // owner of `afterFail` and of the callbacks in FriendRoom
  std::function<void()> afterFail;  // called if the search gives up
  /// For bots, which adapt to their opponent: `adaptBotToOpponent` runs once the opponent has published their
  /// deck, or after a few seconds. `adjustBotProfile` then changes the profile that is sent.
  std::function<Routine()> adaptBotToOpponent = {};
  std::function<void(BattleProfile& profile)> adjustBotProfile = {};
  bool isSharedWithClan = false;  // whether the clan's page shows the room
  // The room to which the server has called a bot. Empty: the search asks the server for one.
  std::string assignedRoom = {};
};

/// A room for playing with a friend, to be created or joined.
struct FriendRoom {
  bool create = false;
  std::string id;  // the password
  int failRetryCount = 0;
  std::function<void(const std::string& id)> afterCreateRoomSuccess;
  std::function<void()> afterSuccess;
};

/// Why a search hasn't led to a battle.
enum class MatchFailure {
  Unknown,
  RoomFull,               // the room is full
  FriendAway,             // the password is valid, but the friend is away at the moment
  FriendLeftRoom,         // the password is valid, but the friend no longer waits in the room
  OtherMode,              // the password is valid, but the room is for another mode or dungeon
  TooManyRooms,           // this player or their network opened too many rooms recently
  TooManyWrongPasswords,  // from this player or their network, so the server didn't check the password
  ServerStorageFull,      // the server can't save anything, so not even a bot can join
};

/// A search for an opponent or a partner, from the tap on the button to the battle. It finds a room,
/// exchanges the players' data, and opens the battle's scene.
///
/// OnlineManager creates the search and forwards the events of the room service to it. It keeps the search
/// until the next one begins.
///
/// match_search_quick.cpp and match_search_friend.cpp find the room. match_search_handshake.cpp continues
/// from there to the battle.
class MatchSearch : public Component {
 public:
  /// Prepares the player's deck for the search. Returns false if the deck or the player's name isn't valid
  /// for a game.
  bool Prepare(const Match& match);
  void StartQuickMatch();
  void StartFriendMatch(const FriendRoom& room);
  /// Ends the search, and cancels it on the server too unless it was for a friend.
  void Cancel();
  /// Like Cancel, but without informing the server. For callers that continue with another search, return to
  /// a battle or restart the session.
  void End();

  bool IsRunning() const { return m_stage == Stage::Searching || m_stage == Stage::Connected; }
  /// Whether the search has had no connection for too long.
  bool HasLostConnection() const;
  MatchFailure failure{};
  std::string friendsGameTitle;  // for OtherMode: the title of the friend's mode or dungeon
  const Match& RequestedMatch() const { return m_match; }
  /// Returns the password of the room that the player has opened for a friend, or an empty string.
  std::string HostedRoomPassword() const { return m_role == Role::Host ? roomIdForWithFriend : ""; }

  // Events of the room service while the search is going on
  void OnDisconnected();
  void OnCreateRoomFailed();
  void OnJoinedRoom();
  void OnJoinRoomFailed(RoomFailure code);

 private:
  static OnlineManager& Session();
  static double CappedRealTime();

  enum class Stage {
    Idle,          // not begun yet, or ended by End()
    Searching,     // searches for a room and connects to its region
    Connected,     // connected to the region: both players enter the room and exchange their data
    BattleOpened,  // the battle has been opened
  };
  enum class Role {
    Seeker,  // searches for a stranger
    Host,    // keeps a room open for a friend
    Guest,   // joins a friend's room
  };
  bool IsWithFriend() const { return m_role != Role::Seeker; }

  bool MakeHandDices();
  bool MakeKingTowers();
  void EnterSearchStage();
  Routine Disconnect();
  Routine ConnectForMatch(std::string region);
  void CreateRoom(const std::string& roomName, bool orJoinRoom) const;
  void StartSearch();
  void LeaveRoomAndSearchAgain();
  void GiveUp();
  static MatchFailure FailureOf(int status);  // `status`: the HTTP status of a reply
  static std::string getRegionFromRoomName(const std::string& roomName);

  // With a stranger
  /// Returns the request for the room in which the player should play.
  RoomNameInfo::RequestParam MakeRoomRequest(std::string region) const;
  Routine FindQuickMatch();
  Routine JoinAssignedRoom();
  RequestResult OnRoomNameReply(const WebReply& reply);
  Routine JoinQuickMatch();
  Routine RetryQuickJoin();
  void SendCancelRequest() const;

  // With a friend
  Routine FindFriendMatch();
  Routine RequestFriendRoom();
  RequestResult OnCreateRoomReply(const std::string& region, const WebReply& reply);
  RequestResult OnFindRoomReply(const WebReply& reply);
  RequestResult SelectFriendRoom(const std::string& id, const std::string& region);
  Routine RetryFriendJoin(RoomFailure code);
  Routine RetryFriendMatch();

  // Handshake
  Routine AferJoinedRoom();
  Routine SynchronizePlayers();
  Routine WaitForOpponent();
  Routine WaitForFriend();
  /// Requests the room's name again, and stores the reply in `currentRoomNameInfo`.
  Routine CheckRoomNameChanged();
  bool IsHandshakeRunning() const;
  Routine WaitUntilPartner(std::function<bool(const RoomMember& opponent)> test);
  bool TryUseMirrorDeck();
  void PublishBattleProfile() const;
  Routine BeginBattle();

  Match m_match;
  std::vector<HandViza> currentHandDices;
  std::vector<FieldKingTower> currentKingTowers;
  int currentDeckCriticalDamage = 0;
  bool m_isSharedGameJoiner = false;

  Stage m_stage{};
  Role m_role{};
  RoutineHandle m_routine;  // the current step of the search; starting another one stops it
  // start of the wait for a room; reset when the server replies that the friend is away
  double m_roomWaitStartedAt = 0;
  int quickMatchStartTimestamp = 0;  // when the search began, in Unix seconds; 0 for friends
  std::optional<RoomNameInfo> currentRoomNameInfo;

  std::string roomIdForWithFriend, friendRoomName;
  int friendRoomJoinRetryCount = 0, roomJoinRetryMaxCount = 0;
  double m_waitForFriendUntil = 0;  // when to stop waiting for a friend who is away
  Callback<> handlerAfterEnterRoomFail, handlerAfterSucceedToSyncWithFriend;
  Callback<const std::string&> handlerAfterSucceedToCreateRoomForFriend;

  int m_partnerActorNumber = 0;  // actor number of the member with whom the handshake began
  double m_handshakeEndsAt = 0;  // time limit of the handshake
};

}  // namespace Viza
