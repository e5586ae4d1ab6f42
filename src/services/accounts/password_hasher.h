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
  /// Thrown if the result isn't known yet. Call again once HasNewResults returns true.
  struct ResultPending {};
  /// Thrown if too many requests are waiting, or if there is too little memory. AccountService also throws it
  /// after too many wrong passwords.
  struct Busy {};

  /// `patience` is how long a result is kept for the caller.
  explicit PasswordHasher(std::chrono::milliseconds patience = std::chrono::seconds(10))
      : m_patience(patience) {}
  ~PasswordHasher();
  /// Starts the thread. From now on, calls throw Later instead of waiting for the result.
  void StartThread();

  std::string Hash(const std::string& password, const std::string& address = {}) {
    return Judge(address, {password, {}});
  }
  bool Check(const std::string& password, const std::string& stored, const std::string& address = {}) {
    return !stored.empty() && Judge(address, {password, stored}) == "correct";
  }
  /// Whether there have been new results since the last call.
  bool HasNewResults();

 private:
  /// A password and the stored hash to check it against. If the hash is empty, the password is hashed
  /// instead.
  using Work = std::pair<std::string, std::string>;
  struct Result {
    std::optional<std::string> text;  // nullopt until the result is known
    std::chrono::steady_clock::time_point since;
  };
  /// Returns the new hash, or whether the password is "correct" or "wrong".
  std::string Judge(const std::string& address, Work work);
  std::string Fetch(const std::string& address, Work work);
  void Run();

  const std::chrono::milliseconds m_patience;

  std::mutex m_mutex;
  std::condition_variable m_hasWork;
  FairQueue<Work> m_queue;
  std::map<Work, Result> m_results;
  bool m_hasNews = false, m_isOver = false;
  std::thread m_thread;
};

}  // namespace Viza
