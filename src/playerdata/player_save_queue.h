#pragma once
#include <string>
#include <string_view>

#include "engine/ordered_map.h"
#include "engine/routine.h"

namespace Viza {

/// Writes the player's changes to the account: one batch at a time, with a pause after each.
class PlayerSaveQueue {
 public:
  /// The text goes out with the next batch, in place of an older one of that key.
  void Add(std::string_view key, std::string text);
  /// At once after a quiet time, else when the batch before has had its pause.
  void SendNext();

 private:
  struct Change {
    std::string text;
    std::string playFabId;  // whose data it is: another account may sign in before it goes out
  };
  Routine RestThenSendNext();

  OrderedMap<std::string, Change> m_next;
  bool m_isBusy = false;
};

}  // namespace Viza
