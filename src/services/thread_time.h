#pragma once
#include <time.h>

#include <chrono>

namespace Viza {

/// Returns the processor time that the current thread has used.
inline std::chrono::nanoseconds GetThreadTime() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return std::chrono::seconds(time.tv_sec) + std::chrono::nanoseconds(time.tv_nsec);
}

}  // namespace Viza
