#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/describe.h"

// JSON requests for matches and rooms, and the replies of the room service.

namespace Viza {

/// Assigns a room to a player who looks for a match.
struct RoomNameInfo {
  static constexpr int maxFailCount = 5;
  static constexpr float waitSecForFail = 0.5f;

  struct RequestParam {  // "/getroomname"
    std::string uid, mode;
    int trophy = 0, winStreak = 0;
    std::string dungeonId;
    int dungeonLevel = 0;
    std::string targetRoomName;
    bool onlyCheck = false;
    std::string region, appVersion;
    BOOST_DESCRIBE_CLASS(RequestParam, (),
                         (uid, mode, trophy, winStreak, dungeonId, dungeonLevel, targetRoomName, onlyCheck,
                          region, appVersion),
                         (), ())
  };
  struct Data {
    bool onlyCheck = false, master = false;
    std::string roomName;
    std::int64_t createdAt = 0;  // Unix milliseconds
    BOOST_DESCRIBE_CLASS(Data, (), (onlyCheck, master, roomName, createdAt), (), ())
  };

  bool success = false;
  Data data;
  int failCount = 0;  // failed attempts to join, counted by the client
  BOOST_DESCRIBE_CLASS(RoomNameInfo, (), (success, data, failCount), (), ())
};

/// Looks for a match in several regions. The reply is a RoomNameInfo.
struct RoomNameInfoGlobal {
  struct GlobalRequestParam {  // "/getroomnameglobal"
    std::string uid, mode;
    int trophy = 0, winStreak = 0;
    std::string dungeonId;
    int dungeonLevel = 0;
    bool onlyCheck = false;
    std::vector<std::string> regions;
    std::string appVersion;
    BOOST_DESCRIBE_CLASS(GlobalRequestParam, (),
                         (uid, mode, trophy, winStreak, dungeonId, dungeonLevel, onlyCheck, regions,
                          appVersion),
                         (), ())
  };
};

/// Lists the players who look for a match in a region. `roomName` stays empty, because only the players
/// assigned to a room may know its name.
struct AllRoomNameInfo {
  struct RequestParam {  // "/getroomname", without a mode
    std::string uid, region, appVersion;
    BOOST_DESCRIBE_CLASS(RequestParam, (), (uid, region, appVersion), (), ())
  };
  struct Room {
    bool onlyCheck = false, master = false;
    std::string roomName;
    int trophy = 0, winStreak = 0;
    std::string dungeonId;
    std::int64_t createdAt = 0;  // Unix milliseconds
    BOOST_DESCRIBE_CLASS(Room, (), (onlyCheck, master, roomName, trophy, winStreak, dungeonId, createdAt), (),
                         ())
  };

  bool success = false;
  std::vector<Room> data;
  BOOST_DESCRIBE_CLASS(AllRoomNameInfo, (), (success, data), (), ())
};

/// Creates the password of a new room for two friends.
struct CreatePasswordRoomInfo {
  struct RequestParam {  // "/createpasswordroom"
    std::string uid, mode, appVersion, region;
    std::string dungeonId = {};  // only set for dungeons
    BOOST_DESCRIBE_CLASS(RequestParam, (), (uid, mode, appVersion, region, dungeonId), (), ())
  };
  struct Data {
    std::string password;
    bool tooMany = false;  // too many rooms were opened recently, so there is no password
    BOOST_DESCRIBE_CLASS(Data, (), (password, tooMany), (), ())
  };

  bool success = false;
  Data data;
  BOOST_DESCRIBE_CLASS(CreatePasswordRoomInfo, (), (success, data), (), ())
};

/// Checks whether a password belongs to a friend's room, and returns the room's region.
struct CheckPasswordRoomInfo {
  // Why the friend isn't in the room, although the password is right. A friend who is away may come back.
  static constexpr char kHostGone[] = "the host is gone", kHostAway[] = "the host is away";
  // The server didn't check the password, because this player or others on their network have entered too
  // many wrong ones.
  static constexpr char kTooManyWrongPasswords[] = "too many wrong passwords";

  struct RequestParam {  // "/checkpasswordroom"
    std::string uid, password, mode, appVersion;
    std::string dungeonId = {};
    BOOST_DESCRIBE_CLASS(RequestParam, (), (uid, password, mode, appVersion, dungeonId), (), ())
  };
  struct Data {
    bool check = false;
    // `reason` can be empty, one of the constants above or another error text. If the player chose the wrong
    // mode, it is the name of the room's mode. If they chose the wrong dungeon, it is the id of the room's
    // dungeon.
    std::string region, reason;
    BOOST_DESCRIBE_CLASS(Data, (), (check, region, reason), (), ())
  };

  bool success = false;
  Data data;
  BOOST_DESCRIBE_CLASS(CheckPasswordRoomInfo, (), (success, data), (), ())
};

/// Cancels the player's search for a match.
struct CancelledMatch {
  struct RequestParam {         // "/cancelmatch"
    std::string uid, roomName;  // `roomName`: the room assigned to the player, if known
    BOOST_DESCRIBE_CLASS(RequestParam, (), (uid, roomName), (), ())
  };

  bool success = false;
  BOOST_DESCRIBE_CLASS(CancelledMatch, (), (success), (), ())
};

/// Asks the server to send a bot back to the room from which it was disconnected.
struct RequestBotRejoin {
  struct RequestParam {  // "/requestrejoin"
    std::string region, appVersion, roomName;
    BOOST_DESCRIBE_CLASS(RequestParam, (), (region, appVersion, roomName), (), ())
  };
  struct Data {
    std::string status;
    BOOST_DESCRIBE_CLASS(Data, (), (status), (), ())
  };

  bool success = false;
  Data data;
  BOOST_DESCRIBE_CLASS(RequestBotRejoin, (), (success, data), (), ())
};

/// Returns the battle in which the server keeps the player's place, for a device that has no record of it.
struct GetRejoinRoom {
  struct RequestParam {  // "/getrejoinroom"
    std::string region, appVersion;
    BOOST_DESCRIBE_CLASS(RequestParam, (), (region, appVersion), (), ())
  };
  struct Data {
    std::string region, roomName;
    BOOST_DESCRIBE_CLASS(Data, (), (region, roomName), (), ())
  };

  bool success = false;
  Data data;
  BOOST_DESCRIBE_CLASS(GetRejoinRoom, (), (success, data), (), ())
};

}  // namespace Viza
