#include "services/accounts/password_hasher.h"

#include "services/secrets.h"

namespace Viza {

static constexpr std::size_t kMaxPendingPasswords = 1'000;
// Checking this many passwords takes less than a second.
static constexpr std::size_t kMaxPendingPasswordsPerNetwork = 8;

/// Returns an empty string if there is too little memory.
static std::string HashOrCheck(const std::string& password, const std::string& stored) {
  try {
    if (stored.empty()) return HashPassword(password);
    return CheckPassword(password, stored) ? "correct" : "wrong";
  } catch (const std::exception&) {
    return "";
  }
}

PasswordHasher::~PasswordHasher() {
  if (!m_thread.joinable()) return;
  {
    const std::lock_guard lock(m_mutex);
    m_isStopping = true;
  }
  m_workAdded.notify_one();
  m_thread.join();
}

void PasswordHasher::StartThread() {
  m_thread = std::thread([this] { RunThread(); });
}

std::string PasswordHasher::RunJob(const std::string& address, Job job) {
  std::string result = TakeResultOrQueue(address, std::move(job));
  if (result.empty()) throw Busy();
  return result;
}

std::string PasswordHasher::TakeResultOrQueue(const std::string& address, Job job) {
  if (!m_thread.joinable()) return HashOrCheck(job.first, job.second);
  const std::lock_guard lock(m_mutex);
  if (const auto known = m_results.find(job); known != m_results.end()) {
    if (!known->second.text) throw ResultPending();
    return *m_results.extract(known).mapped().text;
  }
  // Deletes old results that no caller has fetched.
  const auto old = std::chrono::steady_clock::now() - m_resultLifetime;
  std::erase_if(m_results,
                [=](const auto& entry) { return entry.second.text && entry.second.finishedAt <= old; });
  if (m_results.size() >= kMaxPendingPasswords || m_queue.CountOf(address) >= kMaxPendingPasswordsPerNetwork)
    throw Busy();
  m_queue.Add(address, job);
  m_results.emplace(std::move(job), Result());
  m_workAdded.notify_one();
  throw ResultPending();
}

bool PasswordHasher::ConsumeNewResultsFlag() {
  const std::lock_guard lock(m_mutex);
  return std::exchange(m_hasNewResults, false);
}

void PasswordHasher::RunThread() {
  std::unique_lock lock(m_mutex);
  for (;;) {
    m_workAdded.wait(lock, [this] { return m_isStopping || !m_queue.IsEmpty(); });
    if (m_isStopping) return;
    const Job job = m_queue.TakeNext();
    lock.unlock();
    std::string result = HashOrCheck(job.first, job.second);
    lock.lock();
    m_results[job] = {std::move(result), std::chrono::steady_clock::now()};
    m_hasNewResults = true;
  }
}

}  // namespace Viza
