#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "core/objects/persistent_singleton.h"
#include "online/retry.h"

namespace Viza {

/// Reads the account again when it may differ from what the game displays. Retries while the server can't be
/// reached.
class AccountReader : public PersistentSingleton<AccountReader> {
 public:
  using Action = std::function<void()>;

  Attempt read;  // set by AuthManager

  void Reload(Action then = {});
  /// Like Reload, after a failed server function. Loads the title data first if `reason` says that it has
  /// changed.
  void ReloadOutdatedData(std::string_view reason, Action then);
  /// Calls back at once, unless a read is pending. In that case, shows a spinner and calls back after the
  /// next read.
  void RunWhenUpToDate(Action then);
  /// Reads the account and the clan once the player's data is ready. Call this after a late reply, for
  /// example to a request from an earlier session. The request may have changed the account after it was last
  /// read.
  void ReloadWithClanWhenReady();
  /// Call this at the end of the session. Stops reading and drops all callbacks, so that nothing requested in
  /// this session is bought in the next one.
  void CancelAll();

 private:
  Routine ReadForWaitingCallers();
  Routine WaitThenReloadWithClan();
  void RunCallbacks(std::size_t count);

  // Called after the next read; if not empty, the displayed data may be out of date
  std::vector<Action> m_waitingCallbacks;
  RoutineHandle m_readRoutine, m_clanReloadRoutine;
};

}  // namespace Viza
