#pragma once
#include <chrono>
#include <condition_variable>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <thread>

#include "services/fair_queue.h"

namespace Viza {

/// Hashes and checks passwords. On a server this runs in a separate thread, because hashing would interrupt
/// all battles. Requests from different networks take turns.
class PasswordHasher {
 public:
  /// Thrown if the result isn't known yet. Call again once ConsumeNewResultsFlag returns true.
  struct ResultPending {};
  /// Thrown if too many requests are waiting, or if there is too little memory. AccountService also throws it
  /// after too many wrong passwords.
  struct Busy {};

  /// `resultLifetime` is how long a result is kept for the caller.
  explicit PasswordHasher(std::chrono::milliseconds resultLifetime = std::chrono::seconds(10))
      : m_resultLifetime(resultLifetime) {}
  ~PasswordHasher();
  /// Starts the thread. From now on, calls throw ResultPending instead of waiting for the result.
  void StartThread();

  std::string Hash(const std::string& password, const std::string& address = {}) {
    return RunJob(address, {password, {}});
  }
  bool Check(const std::string& password, const std::string& stored, const std::string& address = {}) {
    return !stored.empty() && RunJob(address, {password, stored}) == "correct";
  }
  /// Returns whether there have been new results since the last call.
  bool ConsumeNewResultsFlag();

 private:
  /// A password and the stored hash to check it against. If the hash is empty, the password is hashed
  /// instead.
  using Job = std::pair<std::string, std::string>;
  struct Result {
    std::optional<std::string> text;  // nullopt until the result is known
    std::chrono::steady_clock::time_point finishedAt;
  };
  /// Returns the new hash, or whether the password is "correct" or "wrong".
  std::string RunJob(const std::string& address, Job job);
  std::string TakeResultOrQueue(const std::string& address, Job job);
  void RunThread();

  const std::chrono::milliseconds m_resultLifetime;

  std::mutex m_mutex;
  std::condition_variable m_workAdded;
  FairQueue<Job> m_queue;
  std::map<Job, Result> m_results;
  bool m_hasNewResults = false, m_isStopping = false;
  std::thread m_thread;
};

}  // namespace Viza
