#pragma once
#include <optional>

namespace Viza {

enum class GuidanceTrigger;

/// Why a guide ends before its last step.
enum class GuidanceException { NoMatchingStartingMainQuest };

/// Leads a new player through the lobby step by step, one guide at a time. The guides are written in
/// lobby/guidance/, where everything that they point at is known.
namespace Guidance {

bool Ongoing();
GuidanceTrigger OngoingTrigger();  // Nothing while no guide runs
/// Begins a guide. One that runs ends first. Of the written ones, only the first is begun: quests and the
/// attendance book explain themselves.
void SetTrigger(GuidanceTrigger trigger);
void ForceStop();
void Throw(GuidanceException exception);

}  // namespace Guidance

/// What the screens ask about the guide that runs.
namespace GuidanceHelper {

/// The player is new here, and is shown the way into his first battle.
bool IsFirstGuideDue();
/// In the lobby: begins that guide if it is due. True when it begins.
bool CheckMainSceneGuide();
/// Begins a guide that waits for its moment, if the player hasn't seen it.
bool CheckConditionalGuide(GuidanceTrigger trigger);
/// The day's deal that costs nothing, by its id; none once the player has taken it.
std::optional<int> CheckFreeDailyDeal();

bool IsCurrentRunningTriggerFirst();
/// The guide needs its page: the player can't turn to another.
bool OngoingGuidanceLockSwipePanel();
/// The guide lets the player take the free deal of the day: its chest opens without a question.
bool ImmediatelyGetDailyDeal();
/// The first guide wants its match played, so it can't be called off at once.
inline bool HideQuickMatchCloseButton() { return IsCurrentRunningTriggerFirst(); }

}  // namespace GuidanceHelper
}  // namespace Viza
