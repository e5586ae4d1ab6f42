#pragma once
#include <string>
#include <string_view>

#include "core/objects/persistent_singleton.h"
#include "engine/ordered_map.h"
#include "engine/routine.h"
#include "online/accounts/account_calls.h"

namespace Viza {

/// Writes the player's changes to the account: one batch at a time, with a pause after each. A batch that
/// didn't get there goes out again, one that was refused doesn't.
class PlayerSaveQueue : public PersistentSingleton<PlayerSaveQueue> {
 public:
  /// The text goes out with the next batch, in place of an older one of that key.
  void Add(std::string_view key, std::string text);
  /// The same, as long as an older text of that key may still go out.
  void Replace(std::string_view key, std::string text);
  /// Puts what has not reached the account yet into data that were read from it.
  void AddUnsaved(UserDataMap& data) const;
  /// At once after a quiet time, else when the batch before has had its pause.
  void SendNext();

  /// What still waits would be lost with the game, or be missing on the machine where the player goes on.
  void OnQuit() override;
  void OnPaused(bool paused) override {
    if (paused && m_sent.IsEmpty()) Send();
  }

 private:
  void Send();
  void TakeBack();
  Routine RestThenSendNext();

  using Changes = OrderedMap<std::string, std::string>;  // texts by key
  /// By the account that they belong to: when another signs in meanwhile, they wait until it is back.
  OrderedMap<std::string, Changes> m_next, m_sent;  // sent: until the answer
  bool m_isBusy = false;
  RoutineHandle m_rest;
};

}  // namespace Viza
