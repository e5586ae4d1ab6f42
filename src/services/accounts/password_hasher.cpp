#include "services/accounts/password_hasher.h"

#include "services/networks.h"
#include "services/secrets.h"

namespace Viza {

static constexpr std::size_t kMostWaiting = 1'000;
static constexpr std::size_t kMostOfOneAddress = 8;  // checking eight passwords takes less than a second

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
    m_isOver = true;
  }
  m_hasWork.notify_one();
  m_thread.join();
}

void PasswordHasher::StartThread() {
  m_thread = std::thread([this] { Run(); });
}

std::string PasswordHasher::Judge(const std::string& address, Work work) {
  std::string result = Fetch(address, std::move(work));
  if (result.empty()) throw Busy();
  return result;
}

std::string PasswordHasher::Fetch(const std::string& address, Work work) {
  if (!m_thread.joinable()) return HashOrCheck(work.first, work.second);
  const std::lock_guard lock(m_mutex);
  if (const auto known = m_results.find(work); known != m_results.end()) {
    if (!known->second.text) throw ResultPending();
    return *m_results.extract(known).mapped().text;
  }
  // Deletes old results that no caller has fetched.
  const auto old = std::chrono::steady_clock::now() - m_patience;
  std::erase_if(m_results, [=](const auto& entry) { return entry.second.text && entry.second.since <= old; });
  const std::string line = NetworksAround(address).back();
  if (m_results.size() >= kMostWaiting || m_queue.CountOf(line) >= kMostOfOneAddress) throw Busy();
  m_queue.Add(line, work);
  m_results.emplace(std::move(work), Result());
  m_hasWork.notify_one();
  throw ResultPending();
}

bool PasswordHasher::HasNewResults() {
  const std::lock_guard lock(m_mutex);
  return std::exchange(m_hasNews, false);
}

void PasswordHasher::Run() {
  std::unique_lock lock(m_mutex);
  for (;;) {
    m_hasWork.wait(lock, [this] { return m_isOver || !m_queue.IsEmpty(); });
    if (m_isOver) return;
    const Work work = m_queue.Next();
    lock.unlock();
    std::string result = HashOrCheck(work.first, work.second);
    lock.lock();
    m_results[work] = {std::move(result), std::chrono::steady_clock::now()};
    m_hasNews = true;
  }
}

}  // namespace Viza
