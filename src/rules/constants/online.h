#pragma once
#include <cstdint>
#include <string_view>

/// Constants of online play. Times are in seconds unless stated otherwise.
namespace Viza::Constants {

// If a cover hides the screen for `kCoverMessageDelaySeconds`, the game shows what is wrong. After
// `kCoverTimeoutSeconds`, it stops waiting or offers an alternative.
inline constexpr float kCoverMessageDelaySeconds = 5;
inline constexpr float kCoverTimeoutSeconds = 15;
// How long the client tries to connect to the room service for a match.
inline constexpr float kRoomConnectionTimeoutSeconds = 20;
// How long the client keeps its connection to the room service while it is in the background.
inline constexpr float KeepAliveInBackground = 6.0f;
// Milliseconds until a disconnected player loses their place in a room.
inline constexpr int PhotonRoomPlayerTtl = 3'600'000;
inline constexpr int PhotonEmptyRoomTtl = 300'000;  // ms until an empty room is deleted
inline constexpr float networkLerpTime = 0.2f;      // smooths positions received from the other client
// If the master's ping stays this number of milliseconds above the other client's for more than
// `masterHighRTTCountLimit` fixed steps, the other client becomes the master.
inline constexpr int limitMasterSlaveRTTGap = 500;
inline constexpr int masterHighRTTCountLimit = 60;
inline constexpr int pauseSecMasterSwitch = 3;
// Reason codes of changed pauses: a pause after a change of the master, and every other start or end of a
// pause
inline constexpr int pauseResonMasterSwitch = 20, pauseReasonOther = 1;
inline constexpr float maxDiffTimeBetweenMasterSlave = 1.5f;
inline constexpr float retryCreatingPlayerData = 5.0f;
inline constexpr int sendWebRequestTimeout = 5;
inline constexpr float maxConnectWaitingTimeForJoinGame = 2.5f;
inline constexpr std::string_view customRegionForIOSReview = "kr";
inline constexpr float maxWaitingTimeForJustCreatedRoom = 1.0f;
inline constexpr float maxWaitingTimeForRoomCreaterWhenNewRoomCreated = 3.5f;
inline constexpr int backgroundTimeLimitForReloading = 1800;
inline constexpr float friendRoomJoinRetryInterval = 1.5f;
inline constexpr int maxFriendRoomJoinRetryCount = 15;
inline constexpr int maxClanRoomJoinRetryCount = 2;
inline constexpr int maxRejoinRetryCount = 7;
inline constexpr std::uint8_t maxPlayerCount = 2;  // in a room
inline constexpr float intervalRequestBotRejoin = 10.0f;

}  // namespace Viza::Constants
