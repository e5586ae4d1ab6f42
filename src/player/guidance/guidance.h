#pragma once

namespace Viza {

enum class GuidanceTrigger;

/// Why a guide ends before its last step.
enum class GuidanceException { NoMatchingStartingMainQuest };

/// Leads a new player through the lobby step by step, one guide at a time. The guides are written in
/// lobby/guidance/, where everything that they point at is known.
namespace Guidance {

bool Ongoing();
GuidanceTrigger OngoingTrigger();  // Nothing while no guide runs
/// Begins a guide. One that runs ends first.
void SetTrigger(GuidanceTrigger trigger);
void ForceStop();
void Throw(GuidanceException exception);

}  // namespace Guidance

/// What the screens ask about the guide that runs.
namespace GuidanceHelper {

/// At the lobby's start: begins the guide that is due. True when one begins.
bool CheckMainSceneGuide();

bool IsCurrentRunningTriggerFirst();
/// The guide needs its page: the player can't turn to another.
bool OngoingGuidanceLockSwipePanel();
/// The guide lets the player take the free deal of the day: its chest opens without a question.
bool ImmediatelyGetDailyDeal();
/// The first guide wants its match played, so it can't be called off at once.
inline bool HideQuickMatchCloseButton() { return IsCurrentRunningTriggerFirst(); }

}  // namespace GuidanceHelper
}  // namespace Viza
