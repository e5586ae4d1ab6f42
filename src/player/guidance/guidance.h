#pragma once
#include <optional>

namespace Viza {

enum class GuidanceTrigger;

/// Why a guide ends before its last step.
enum class GuidanceException { NoMatchingStartingMainQuest };

/// Guides a new player through the lobby step by step, with one guide at a time. Implemented in
/// lobby/guidance/.
namespace Guidance {

bool Ongoing();
GuidanceTrigger OngoingTrigger();  // `Nothing` if no guide is running
/// Starts a guide after stopping the running one. At present, the game only starts the first guide, because
/// players understand the topics of the others without help.
void SetTrigger(GuidanceTrigger trigger);
void ForceStop();
void Throw(GuidanceException exception);

}  // namespace Guidance

namespace GuidanceHelper {

/// Whether the player is new, and should be guided to their first battle.
bool IsFirstGuideDue();
/// Starts the first guide if it is due, the lobby is open and no guide is running. Returns whether it was
/// started.
bool CheckMainSceneGuide();
/// Starts the guide to the attendance book, unless the player has already seen this guide. Ignores other
/// triggers. Not used at present.
bool CheckConditionalGuide(GuidanceTrigger trigger);
/// The id of the free offer in the daily deal. Empty if there is none, or if the player has claimed it.
std::optional<int> CheckFreeDailyDeal();

bool IsCurrentRunningTriggerFirst();
/// Whether the guide needs the current page, so that the player can't swipe to another.
bool OngoingGuidanceLockSwipePanel();
/// Whether the guide is leading the player to the free daily deal. The deal's chest then opens without
/// confirmation.
bool ImmediatelyGetDailyDeal();
/// Whether the button that cancels the search for an opponent is hidden at first.
inline bool HideQuickMatchCloseButton() { return IsCurrentRunningTriggerFirst(); }

}  // namespace GuidanceHelper
}  // namespace Viza
