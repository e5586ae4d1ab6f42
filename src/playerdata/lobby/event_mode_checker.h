#pragma once
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/describe.h"
#include "engine/routine.h"

namespace Viza {

/// An event for which the operators invite players to mirror games among themselves.
struct PrivateMirrorMode {
  int activatedAt = 0;  // Unix seconds, as the next
  int expiredAt = 0;
  std::string linkUrl;
  float messageInterval = 0;  // seconds between the banner's messages
  std::vector<std::string> messages;
  std::vector<std::string> managerUids;
};
BOOST_DESCRIBE_STRUCT(PrivateMirrorMode, (),
                      (activatedAt, expiredAt, linkUrl, messageInterval, messages, managerUids))

struct EventMode {
  std::optional<PrivateMirrorMode> privateMirror;
};
BOOST_DESCRIBE_STRUCT(EventMode, (), (privateMirror))

/// Asks the content server which event runs. What it found holds until the program ends.
class EventModeChecker {
 public:
  enum class State { Checking, Failed, Checked };

  /// A hard check may be made again after a failure. The checker must outlive the routine.
  Routine Check(bool hardCheck);

  static State CurrentState();
  static void GoToNext();
  /// Null until a check has succeeded.
  static const EventMode* CurrentMode();

  static bool IsPrivateMirrorActivated();
  static std::string LinkUrl();
  static float MessageInterval();
  static std::vector<std::string> Messages();
  static bool IsManager(std::string_view playerId);

 private:
  int tryCount = 0;  // hard checks that failed
};

}  // namespace Viza
