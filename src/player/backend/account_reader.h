#pragma once
#include <functional>
#include <string_view>
#include <vector>

#include "core/objects/persistent_singleton.h"
#include "online/asking.h"

namespace Viza {

/// Reads the account anew when it may be another than the player sees: again and again, until that succeeds.
class AccountReader : public PersistentSingleton<AccountReader> {
 public:
  using Action = std::function<void()>;

  Attempt read;  // the sign-in says how

  void ReadAnew(Action then = {});
  /// The same when the services have refused something, or weren't reached. Prices stand in the title data.
  void ReadAfterFailure(std::string_view reason, Action then);
  /// Calls back at once, unless such a read is due: then the player waits for it.
  void WhenUpToDate(Action then);
  /// The session before has changed the account, perhaps after this one had read it. While this one signs in
  /// there is nothing to read into.
  void ReadOnceReady();
  /// The session is over. The next one reads the account by itself, and nothing is bought there that was
  /// wanted before: nobody is called back.
  void End();

 private:
  Routine ReadWhileOld();
  Routine WaitUntilReady();
  void Answer(std::size_t count);

  std::vector<Action> m_waiting;  // while there are any, what the game shows of the account may be old
  RoutineHandle m_reading, m_untilReady;
};

}  // namespace Viza
