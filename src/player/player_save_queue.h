#pragma once
#include <string>
#include <string_view>

#include "core/objects/persistent_singleton.h"
#include "engine/ordered_map.h"
#include "engine/routine.h"
#include "online/accounts/account_calls.h"

namespace Viza {

/// Writes the player's changes to the account: one batch at a time, with a pause after each.
class PlayerSaveQueue : public PersistentSingleton<PlayerSaveQueue> {
 public:
  /// The text goes out with the next batch, in place of an older one of that key.
  void Add(std::string_view key, std::string text);
  /// Puts what has not reached the account yet into data that were read from it.
  void AddUnsaved(UserDataMap& data) const;
  /// At once after a quiet time, else when the batch before has had its pause.
  void SendNext();

  /// What still waits would be lost with the game.
  void OnQuit() override { Send(); }

 private:
  struct Change {
    std::string text;
    std::string playFabId;  // whose data it is: another account may sign in before it goes out
  };
  void Send();
  Routine RestThenSendNext();

  using Changes = OrderedMap<std::string, Change>;
  Changes m_next;
  Changes m_sent;  // until the answer
  bool m_isBusy = false;
};

}  // namespace Viza
