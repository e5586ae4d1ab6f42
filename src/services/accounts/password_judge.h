#pragma once
#include <chrono>
#include <condition_variable>
#include <map>
#include <mutex>
#include <optional>
#include <string>
#include <thread>

#include "services/turns.h"

namespace Viza {

/// Hashes passwords and compares them, where others wait in a thread of its own: one takes as long as four
/// frames of a battle. The addresses that ask have their turns.
class PasswordJudge {
 public:
  /// Thrown instead of an answer that takes time: ask again once TakeNews tells of some.
  struct Later {};
  /// Thrown when too many wait already.
  struct Busy {};

  /// What was judged is kept so long for whoever asked.
  explicit PasswordJudge(std::chrono::milliseconds patience = std::chrono::seconds(10))
      : m_patience(patience) {}
  ~PasswordJudge();
  /// From now on nobody waits for a password within a call.
  void WorkAside();

  std::string Hash(const std::string& password, const std::string& address = {}) {
    return Judge(address, {password, {}});
  }
  bool Check(const std::string& password, const std::string& stored, const std::string& address = {}) {
    return !Judge(address, {password, stored}).empty();
  }
  /// Whether something has been judged since the last time.
  bool TakeNews();

 private:
  using Work =
      std::pair<std::string, std::string>;  // a password, and what it must fit; nothing for a new one
  struct Result {
    std::optional<std::string> text;  // none yet: it is in the queue
    std::chrono::steady_clock::time_point since;
  };
  std::string Judge(const std::string& address, Work work);
  void Run();

  const std::chrono::milliseconds m_patience;

  std::mutex m_mutex;
  std::condition_variable m_hasWork;
  Turns<Work> m_queue;
  std::map<Work, Result> m_results;
  bool m_hasNews = false, m_isOver = false;
  std::thread m_thread;
};

}  // namespace Viza
