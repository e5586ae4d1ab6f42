#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/routine.h"
#include "rules/event_mode.h"

namespace Viza {

/// Loads the current event from the content server. The state and the result are shared by all checkers.
class EventModeChecker {
 public:
  enum class State { Checking, Failed, Checked };

  /// Loads the event and sets the state. Without `hardCheck`, the state is Checked even after a failure. The
  /// checker must outlive the routine.
  Routine Check(bool hardCheck);

  static State CurrentState();
  /// Sets the state to Checked without a check.
  static void GoToNext();
  /// Returns the current event, or null if it isn't known yet.
  static const EventMode* CurrentMode();

  /// Sets the result without a request, for previews.
  static void SetModeForPreview(EventMode mode);

  static bool IsPrivateMirrorActivated();
  static std::string LinkUrl();
  static float MessageInterval();  // in seconds
  static std::vector<std::string> Messages();
  static bool IsManager(std::string_view playerId);

 private:
  int tryCount = 0;  // number of failed hard checks
};

}  // namespace Viza
