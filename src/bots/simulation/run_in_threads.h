#pragma once
#include <functional>

namespace Viza {

/// Runs numbered jobs in several threads. `progress` is called regularly in the caller's thread with the
/// number of finished jobs. The first exception ends the run and is thrown again here.
void RunInThreads(int count, int threads, const std::function<void(int job)>& work,
                  const std::function<void(int done)>& progress = {});

}  // namespace Viza
