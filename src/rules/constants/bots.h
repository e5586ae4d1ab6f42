#pragma once
#include <array>
#include <string_view>

/// Constants of the bots and the play service. Times are in seconds.
namespace Viza::Constants {

inline constexpr float pelkProcessActionLoopIntervalSec = 0.1f;
inline constexpr int pelkBeginningActionCount = 4;
inline constexpr float pelkActionLoopIntervalSecForBeginning = 0.2f;
inline constexpr float pelkActionLoopIntervalSecMin = 0.75f;
inline constexpr float pelkActionLoopIntervalSecMax = 3.0f;
inline constexpr float pelkActionLoopIntervalSecMaxTrophy = 4000.0f;
inline constexpr float pelkNoActionWaitSec = 1.0f;
inline constexpr float rulebaseActionLoopIntervalSec = 0.25f;
inline constexpr int maxTrophyDiffFromOpponentInBattle = 100;
inline constexpr int botEasyEpsilonMaxTrophyForLocal = 150;
inline constexpr float botEasyEpsilonValueForLocal = 0.8f;
inline constexpr int botDefaultLevel = 10;
inline constexpr int minBotTrophy = 1000;
inline constexpr int maxBotTrophy = 3500;
inline constexpr int maxBotTrophyRandomDiff = 200;
/// The user ids of the server's bots.
inline constexpr std::array<std::string_view, 5> botUserIds{
    "B07A000000000001", "B07A000000000002", "B07A000000000003", "B07A000000000004", "B07A000000000005"};
inline constexpr std::string_view PelkServiceId = "tower-quorin";

/// The first part of the path of a request to the play service.
namespace PelkServiceType {
inline constexpr std::string_view ReportPlay = "report-game-play";
inline constexpr std::string_view ReportSimulation = "report-simulation";
inline constexpr std::string_view PushPlayData = "real-time-play-data";
inline constexpr std::string_view AI = "ai-play";
}  // namespace PelkServiceType

namespace PelkGameMode {
inline constexpr std::string_view Battle = "battle";
inline constexpr std::string_view Coop = "coop";
inline constexpr std::string_view Mirror = "mirror";
}  // namespace PelkGameMode

}  // namespace Viza::Constants
