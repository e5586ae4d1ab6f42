#pragma once
#include <cstdint>
#include <string_view>

/// How long the game waits for others. Times in seconds.
namespace Viza::Constants {

inline constexpr float silenceOfCovers = 5;            // what covers the screen for longer tells why
inline constexpr float patienceWithCovers = 15;        // then it offers a way on
inline constexpr float longestWayToRooms = 20;         // then the player is told what is in the way
inline constexpr float KeepAliveInBackground = 6.0f;   // of the realtime connection
inline constexpr int PhotonRoomPlayerTtl = 3'600'000;  // ms that a player who left stays in a room
inline constexpr int PhotonEmptyRoomTtl = 300'000;     // ms that an empty room stays
inline constexpr float networkLerpTime = 0.2f;         // smooths positions that come from the other client
inline constexpr int limitMasterSlaveRTTGap = 500;     // ms; a larger gap of the pings is a bad sample
inline constexpr int masterHighRTTCountLimit = 60;     // after more bad samples the master hands over
inline constexpr int pauseSecMasterSwitch = 3;
inline constexpr int pauseResonMasterSwitch = 20;  // the code of that pause
inline constexpr float maxDiffTimeBetweenMasterSlave = 1.5f;
inline constexpr float retryCreatingPlayerData = 5.0f;
inline constexpr int sendWebRequestTimeout = 5;
inline constexpr float maxConnectWaitingTimeForJoinGame = 2.5f;
inline constexpr std::string_view customRegionForIOSReview = "kr";  // where reviewers of a new version play
inline constexpr float maxWaitingTimeForJustCreatedRoom = 1.0f;
inline constexpr float maxWaitingTimeForRoomCreaterWhenNewRoomCreated = 3.5f;
inline constexpr int backgroundTimeLimitForReloading = 1800;  // away for longer, the lobby starts anew
inline constexpr float friendRoomJoinRetryInterval = 1.5f;
inline constexpr int maxFriendRoomJoinRetryCount = 15;
inline constexpr int maxClanRoomJoinRetryCount = 2;
inline constexpr int maxRejoinRetryCount = 7;
inline constexpr std::uint8_t maxPlayerCount = 2;  // in a room
inline constexpr float intervalRequestBotRejoin = 10.0f;

}  // namespace Viza::Constants
