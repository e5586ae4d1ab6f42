#pragma once
#include <string>
#include <string_view>

#include "engine/ordered_map.h"
#include "engine/routine.h"

namespace Viza {

/// Writes the player's changes to the account: one batch at a time, with a pause after each.
class PlayerSaveQueue {
 public:
  /// Goes out at once after a quiet time, else with the next batch.
  void Add(std::string_view key, std::string text);
  /// What waits for its turn goes out now: there is no later.
  void SendBeforeQuit();

 private:
  struct Change {
    std::string text;
    std::string playFabId;  // whose data it is: another account may sign in before it goes out
  };
  void SendNext();
  Routine RestThenSendNext();

  OrderedMap<std::string, Change> m_next;
  bool m_isBusy = false;
};

}  // namespace Viza
