#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/describe.h"

// What the game and the room service's HTTP side say about the names of rooms, as JSON.

namespace Viza {

/// Which room a player who looks for a match belongs in.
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
  int failCount = 0;  // the caller's own count of failed joins
  BOOST_DESCRIBE_CLASS(RoomNameInfo, (), (success, data, failCount), (), ())
};

/// Asks for a match over all regions; answered by a RoomNameInfo.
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

/// Who looks for a match in a region. A room's name is known only to those who are sent there.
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

/// The password of a new room for two friends.
struct CreatePasswordRoomInfo {
  struct RequestParam {  // "/createpasswordroom"
    std::string uid, mode, appVersion, region;
    std::string dungeonId = {};  // counts in a dungeon only
    BOOST_DESCRIBE_CLASS(RequestParam, (), (uid, mode, appVersion, region, dungeonId), (), ())
  };
  struct Data {
    std::string password;
    bool tooMany = false;  // rooms have been opened lately: there is none
    BOOST_DESCRIBE_CLASS(Data, (), (password, tooMany), (), ())
  };

  bool success = false;
  Data data;
  BOOST_DESCRIBE_CLASS(CreatePasswordRoomInfo, (), (success, data), (), ())
};

/// Whether a password leads to a friend, and where he waits.
struct CheckPasswordRoomInfo {
  // Reasons why nobody waits behind a right password. Whoever is away may come back.
  static constexpr char hostIsGone[] = "the host is gone", hostIsAway[] = "the host is away";

  struct RequestParam {  // "/checkpasswordroom"
    std::string uid, password, mode, appVersion;
    std::string dungeonId = {};
    BOOST_DESCRIBE_CLASS(RequestParam, (), (uid, password, mode, appVersion, dungeonId), (), ())
  };
  struct Data {
    bool check = false;
    std::string region, reason;  // of a room for another game: its mode, or its dungeon's id
    BOOST_DESCRIBE_CLASS(Data, (), (check, region, reason), (), ())
  };

  bool success = false;
  Data data;
  BOOST_DESCRIBE_CLASS(CheckPasswordRoomInfo, (), (success, data), (), ())
};

/// The player looks for a match no more.
struct CancelledMatch {
  struct RequestParam {         // "/cancelmatch"
    std::string uid, roomName;  // the room where he was to play, if he knows it
    BOOST_DESCRIBE_CLASS(RequestParam, (), (uid, roomName), (), ())
  };

  bool success = false;
  BOOST_DESCRIBE_CLASS(CancelledMatch, (), (success), (), ())
};

/// Asks for the bot that has lost its place in a room.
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

/// The battle in which the player's place is kept, for a program that doesn't know of it.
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
