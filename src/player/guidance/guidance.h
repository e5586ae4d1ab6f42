#pragma once

namespace Viza {

/// Why a guide ends before its last step.
enum class GuidanceException { NoMatchingStartingMainQuest };

/// Leads a new player through the lobby step by step. No guide is written yet, so none ever runs.
namespace Guidance {

inline bool Ongoing() { return false; }
inline void Throw(GuidanceException) {}

}  // namespace Guidance

/// What the screens ask about the guide that runs.
namespace GuidanceHelper {

/// At the lobby's start: begins the guide that is due. True when one begins.
inline bool CheckMainSceneGuide() { return false; }
inline bool IsCurrentRunningTriggerFirst() { return false; }
/// The guide needs its page: the player can't turn to another.
inline bool OngoingGuidanceLockSwipePanel() { return false; }
/// The guide lets the player take the free deal of the day: its chest opens without a question.
inline bool ImmediatelyGetDailyDeal() { return false; }
/// The first guide wants its match played, so it can't be called off at once.
inline bool HideQuickMatchCloseButton() { return IsCurrentRunningTriggerFirst(); }

}  // namespace GuidanceHelper
}  // namespace Viza
