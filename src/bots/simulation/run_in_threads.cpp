#include "bots/simulation/run_in_threads.h"

#include <algorithm>
#include <atomic>
#include <chrono>
#include <exception>
#include <mutex>
#include <thread>
#include <vector>

namespace Viza {

void RunInThreads(int count, int threads, const std::function<void(int job)>& work,
                  const std::function<void(int done)>& progress) {
  std::atomic<int> next = 0, done = 0;
  std::mutex mutex;
  std::exception_ptr failure;
  const auto run = [&] {
    for (int job = next++; job < count; job = next++) {
      try {
        work(job);
      } catch (...) {
        const std::lock_guard lock(mutex);
        if (!failure) failure = std::current_exception();
        next = count;
      }
      ++done;
    }
  };
  std::vector<std::jthread> workers;
  for (int i = 0; i < std::min(threads, count); ++i) workers.emplace_back(run);
  while (progress && next < count) {
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    progress(done);
  }
  workers.clear();  // waits for the threads
  if (failure) std::rethrow_exception(failure);
}

}  // namespace Viza
