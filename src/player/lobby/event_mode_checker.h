#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "engine/routine.h"
#include "rules/event_mode.h"

namespace Viza {

/// Asks the content server which event runs. What it found holds until the program ends.
class EventModeChecker {
 public:
  enum class State { Checking, Failed, Checked };

  /// A hard check may be made again after a failure. The checker must outlive the routine.
  Routine Check(bool hardCheck);

  static State CurrentState();
  /// Whoever waits for a check waits no longer.
  static void GoToNext();
  /// Null until a check has succeeded.
  static const EventMode* CurrentMode();

  /// As if it had found this: for pictures.
  static void Suppose(EventMode mode);

  static bool IsPrivateMirrorActivated();
  static std::string LinkUrl();
  static float MessageInterval();  // seconds
  static std::vector<std::string> Messages();
  static bool IsManager(std::string_view playerId);

 private:
  int tryCount = 0;  // hard checks that failed
};

}  // namespace Viza
