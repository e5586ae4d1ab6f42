#pragma once
#include <string>
#include <string_view>

#include "core/objects/persistent_singleton.h"
#include "engine/ordered_map.h"
#include "engine/routine.h"
#include "online/accounts/account_calls.h"

namespace Viza {

/// Saves the player's changes in their account, in batches with a pause after each. If the server can't be
/// reached or can't save anything, the batch is sent again. After any other error, it is dropped.
class PlayerSaveQueue : public PersistentSingleton<PlayerSaveQueue> {
 public:
  /// Queues a record for the next batch. It replaces an older text with the same key.
  void Add(std::string_view key, std::string text);
  /// Adds the unsaved changes to data that was read from the account.
  void ApplyUnsavedChangesTo(UserDataMap& data) const;
  /// Sends the queued changes: at once, or after the pause that follows the previous batch.
  void SendIfIdle();

  /// Sends the remaining changes, because they are only stored in memory.
  void OnQuit() override;
  void OnPauseChanged(bool paused) override {
    if (paused && m_sentChanges.IsEmpty()) Send();
  }

 private:
  void Send();
  void RequeueFailedBatch();
  Routine PauseThenSend();

  using Changes = OrderedMap<std::string, std::string>;  // the records' texts by key
  /// The changes by account id. They stay queued while another account is signed in.
  OrderedMap<std::string, Changes> m_unsentChanges;
  OrderedMap<std::string, Changes> m_sentChanges;  // waiting for the server's reply
  bool m_isSendingOrPausing = false;
  RoutineHandle m_pauseRoutine;
};

}  // namespace Viza
