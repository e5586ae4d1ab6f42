#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/device/web.h"
#include "engine/event.h"
#include "engine/routine.h"
#include "online/asking.h"
#include "online/rooms/room_messages.h"
#include "online/rooms/room_name_records.h"
#include "player/session/battle_profile.h"
#include "rules/battles/battle_types.h"
#include "rules/towers/tower_records.h"

namespace Viza {

class OnlineManager;
class RoomMember;

/// What a player wants to play.
struct Match {
  GameMode gameMode = GameMode::Battle;
  std::string dungeonId;
  int dungeonLevel = 0;
  Ref<const Referable> owner;       // of all callbacks, each of which may be absent
  std::function<void()> afterFail;  // the search gives up
  /// For a player who dresses for the opponent: once that one is ready, `chooseDress` takes its time, and
  /// `dress` then changes what this player is about to tell.
  std::function<Routine()> chooseDress = {};
  std::function<void(BattleProfile& profile)> dress = {};
  bool isForClan = false;  // its room stands on the clan's page
};

/// With whom: a friend's room is found by its password.
struct FriendRoom {
  bool create = false;
  std::string id;  // the password that opens the room
  int failRetryCount = 0;
  std::function<void(const std::string& id)> afterCreateRoomSuccess;
  std::function<void()> afterSuccess;
};

/// What keeps a search from its battle, or has made it give up, as far as that is known.
enum class MatchFailure {
  Unknown,
  Taken,         // two are in the friend's room already
  FriendAway,    // the code is right, and nobody answers behind it
  FriendGone,    // the code is right, and he has left the room, or its battle is over
  OtherMode,     // the code is right, and leads to `friendsGame`
  TooManyRooms,  // for friends: no other is opened at the moment
  ServicesFull,  // nobody can come, for nothing can be saved
};

/// One search for an opponent or a partner, from the tap to the battle: finds a room, shakes hands with
/// whoever comes there, and opens the battle's scene together with him. The session makes it, leads the
/// rooms' news to it while it goes on, and keeps it until the next one begins.
///
/// Its chapters: quick_match.cpp and friend_match.cpp find the room, handshake.cpp leads from there into the
/// battle.
class MatchSearch : public Component {
 public:
  /// False when the player's deck or name allows no game.
  bool Prepare(const Match& match);
  void FindStranger();
  void FindFriend(const FriendRoom& room);
  /// Ends the search. Whoever was to be the opponent hears of it, and looks for another at once.
  void Cancel();
  /// Ends it without telling anybody: the player does something else in the rooms.
  void End();

  bool IsGoingOn() const { return m_stage == Stage::Searching || m_stage == Stage::Meeting; }
  /// It has lost its connection, or finds none.
  bool HasLostConnection() const;
  MatchFailure failure{};
  std::string friendsGame;  // a mode, or a dungeon
  const Match& Wanted() const { return m_match; }
  /// The code of the room that the player holds open for a friend; else empty.
  std::string HostedRoom() const { return m_role == Role::Host ? roomIdForWithFriend : ""; }

  // What the rooms tell while it goes on
  void OnDisconnected();
  void OnCreateRoomFailed();
  void OnJoinedRoom();
  void OnJoinRoomFailed(RoomFailure code);

 private:
  static OnlineManager& Session();
  static double Now();

  enum class Stage {
    Over,       // cancelled, or given up
    Searching,  // for a room: the connection changes to its region
    Meeting,    // connected there: both enter the room and show their decks
    Begun,      // it has led into its battle
  };
  enum class Role {
    Seeker,  // of a stranger
    Host,    // holds a room open for a friend
    Guest,   // comes into a friend's room
  };
  bool IsWithFriend() const { return m_role != Role::Seeker; }

  bool MakeHandDices();
  bool MakeKingTowers();
  void BeginSearch();
  Routine Disconnect();
  Routine ConnectForMatch(std::string region);
  void CreateRoom(const std::string& roomName, bool orJoinRoom) const;
  void SearchAgain();
  void SearchElsewhere();
  void GiveUp();
  static MatchFailure FailureOf(int status);  // of the room service's reply
  static std::string getRegionFromRoomName(const std::string& roomName);

  // With a stranger
  RoomNameInfo::RequestParam RoomQuestion(std::string region) const;  // which room this player belongs in
  Routine FindQuickMatch();
  Heard TakeRoomName(const WebReply& reply);
  Routine JoinQuickMatch();
  Routine RetryQuickJoin();
  void TellOfCancellation() const;

  // With a friend
  Routine FindFriendMatch();
  Routine GetFriendRoom();
  Heard TakeNewRoom(const std::string& region, const WebReply& reply);
  Heard TakeFoundRoom(const WebReply& reply);
  Heard Enter(const std::string& id, const std::string& region);
  Routine RetryFriendJoin(RoomFailure code);
  Routine AskForFriendAgain();

  // Handshake
  Routine AferJoinedRoom();
  Routine SynchronizePlayers();
  Routine WaitForOpponent();
  Routine WaitForFriend();
  Routine CheckRoomNameChanged();
  bool IsMatching() const;
  Routine WaitWhileMatching(std::function<bool(const RoomMember& opponent)> test);
  bool TakeMirrorDeck();
  void PublishPlayer() const;
  Routine BeginBattle();

  Match m_match;
  std::vector<HandViza> currentHandDices;
  std::vector<FieldKingTower> currentKingTowers;
  int currentDeckCriticalDamage = 0;
  bool m_isSharedGameJoiner = false;

  Stage m_stage{};
  Role m_role{};
  RoutineHandle m_routine;   // each step on the way ends the one before
  double m_searchBegin = 0;  // of the search for a room
  int quickMatchStartTimestamp = 0;
  std::optional<RoomNameInfo> currentRoomNameInfo;

  std::string roomIdForWithFriend, friendRoomName;
  int friendRoomJoinRetryCount = 0, roomJoinRetryMaxCount = 0;
  double m_waitsUntil = 0;  // for a friend who is away
  Callback<> handlerAfterEnterRoomFail, handlerAfterSucceedToSyncWithFriend;
  Callback<const std::string&> handlerAfterSucceedToCreateRoomForFriend;

  int m_partner = 0;          // the member with whom the handshake began
  double m_handshakeEnd = 0;  // by then both must be through
};

}  // namespace Viza
