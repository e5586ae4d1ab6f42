#include "services/thread_bridge.h"

#include <mutex>
#include <vector>

#include "services/embedded_services.h"

namespace Viza {

struct ThreadBridge::Mailbox {
  std::mutex mutex;
  std::vector<std::pair<int, ServiceRequest>> requests;
  std::vector<std::pair<int, ServiceReply>> replies;
};

ThreadBridge::ThreadBridge(EmbeddedServices& services)
    : m_services(services), m_mailbox(std::make_shared<Mailbox>()) {}

void ThreadBridge::Connect(World& world) {
  ConnectWorld(
      world,
      [this](ServiceRequest request, auto done) {
        m_replyCallbacks[++m_lastNumber] = std::move(done);
        const std::lock_guard lock(m_mailbox->mutex);
        m_mailbox->requests.emplace_back(m_lastNumber, std::move(request));
      },
      [this] { return m_services.GetRooms().Connect(); });
}

/// Returns the entries of a mailbox, and removes them from it.
template <class Entry>
static std::vector<Entry> TakeAll(std::vector<Entry>& entries, std::mutex& mutex) {
  const std::lock_guard lock(mutex);
  return std::exchange(entries, {});
}

void ThreadBridge::RunReplyCallbacks() {
  for (auto& [number, reply] : TakeAll(m_mailbox->replies, m_mailbox->mutex))
    m_replyCallbacks.extract(number).mapped()(std::move(reply));
}

void ThreadBridge::ForwardRequests() {
  for (auto& [number, request] : TakeAll(m_mailbox->requests, m_mailbox->mutex))
    m_services.QueueRequest(std::move(request), [mailbox = m_mailbox, number = number](ServiceReply reply) {
      const std::lock_guard lock(mailbox->mutex);
      mailbox->replies.emplace_back(number, std::move(reply));
    });
}

}  // namespace Viza
