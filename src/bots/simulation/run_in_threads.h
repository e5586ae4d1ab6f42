#pragma once
#include <functional>

namespace Viza {

/// Does numbered jobs in several threads at once. `progress` hears now and then, in the caller's thread, how
/// many are done. The first exception ends the run, and comes out here.
void RunInThreads(int count, int threads, const std::function<void(int job)>& work,
                  const std::function<void(int done)>& progress = {});

}  // namespace Viza
