#pragma once
#include <functional>

namespace Viza {

/// Runs numbered jobs in several threads. Until the last job starts, `progress` is called regularly in the
/// caller's thread with the number of finished jobs. After an exception, no further jobs start, and the first
/// exception is thrown to the caller.
void RunInThreads(int count, int threads, const std::function<void(int job)>& work,
                  const std::function<void(int done)>& progress = {});

}  // namespace Viza
