#include "services/thread_bridge.h"

#include <deque>

#include "services/embedded_services.h"

namespace Viza {

using Message = std::vector<std::uint8_t>;

struct ThreadBridge::Mailbox {
  struct PendingRequest {
    int number;
    ServiceRequest request;
  };
  struct OutgoingMessage {
    int link;
    Message message;
    Delivery delivery = Delivery::Reliable;
    bool isDisconnect = false;  // the link was closed
  };
  struct Inbox {
    std::deque<Message> messages;
    bool isLost = false;
  };

  std::mutex mutex;
  std::vector<PendingRequest> requests;
  std::vector<std::pair<int, ServiceReply>> replies;
  std::vector<OutgoingMessage> outgoingMessages;
  std::map<int, Inbox> inboxes;
};

class ThreadBridge::Link : public RoomConnection {
 public:
  Link(int number, std::shared_ptr<Mailbox> mail) : m_number(number), m_mailbox(std::move(mail)) {
    const std::lock_guard lock(m_mailbox->mutex);
    m_mailbox->inboxes[m_number];
  }
  ~Link() override {
    const std::lock_guard lock(m_mailbox->mutex);
    m_mailbox->inboxes.erase(m_number);
    m_mailbox->outgoingMessages.push_back({.link = m_number, .message = {}, .isDisconnect = true});
  }
  void Send(Message message, Delivery delivery) override {
    const std::lock_guard lock(m_mailbox->mutex);
    m_mailbox->outgoingMessages.push_back({m_number, std::move(message), delivery});
  }
  bool TryReceive(Message& message) override {
    const std::lock_guard lock(m_mailbox->mutex);
    auto& arrived = m_mailbox->inboxes[m_number].messages;
    if (arrived.empty()) return false;
    message = std::move(arrived.front());
    arrived.pop_front();
    return true;
  }
  bool IsLost() const override {
    const std::lock_guard lock(m_mailbox->mutex);
    const Mailbox::Inbox& inbox = m_mailbox->inboxes[m_number];
    return inbox.isLost && inbox.messages.empty();
  }

 private:
  int m_number;
  std::shared_ptr<Mailbox> m_mailbox;
};

ThreadBridge::ThreadBridge() : m_mailbox(std::make_shared<Mailbox>()) {}
ThreadBridge::~ThreadBridge() = default;

std::unique_ptr<RoomConnection> ThreadBridge::OpenRoomConnection() {
  return std::make_unique<Link>(++m_lastNumber, m_mailbox);
}

void ThreadBridge::Connect(World& world) {
  ConnectWorld(
      world,
      [this](ServiceRequest request, auto done) {
        m_replyCallbacks[++m_lastNumber] = std::move(done);
        const std::lock_guard lock(m_mailbox->mutex);
        m_mailbox->requests.push_back({m_lastNumber, std::move(request)});
      },
      [this] { return OpenRoomConnection(); });
}

void ThreadBridge::RunReplyCallbacks() {
  std::vector<std::pair<int, ServiceReply>> answered;
  {
    const std::lock_guard lock(m_mailbox->mutex);
    answered.swap(m_mailbox->replies);
  }
  for (auto& [number, reply] : answered) m_replyCallbacks.extract(number).mapped()(std::move(reply));
}

void ThreadBridge::ExchangeMessages(EmbeddedServices& services) {
  std::vector<Mailbox::PendingRequest> requests;
  std::vector<Mailbox::OutgoingMessage> messages;
  {
    const std::lock_guard lock(m_mailbox->mutex);
    requests.swap(m_mailbox->requests);
    messages.swap(m_mailbox->outgoingMessages);
  }
  for (Mailbox::PendingRequest& request : requests)
    services.QueueRequest(std::move(request.request),
                          [mail = m_mailbox, number = request.number](ServiceReply reply) {
                            const std::lock_guard lock(mail->mutex);
                            mail->replies.emplace_back(number, std::move(reply));
                          });
  for (Mailbox::OutgoingMessage& message : messages) {
    if (message.isDisconnect) {
      m_links.erase(message.link);
      continue;
    }
    std::unique_ptr<RoomConnection>& link = m_links[message.link];
    if (!link) link = services.GetRooms().Connect();
    link->Send(std::move(message.message), message.delivery);
  }
  const std::lock_guard lock(m_mailbox->mutex);
  for (const auto& [number, link] : m_links) {
    const auto inbox = m_mailbox->inboxes.find(number);
    if (inbox == m_mailbox->inboxes.end()) continue;  // the link was just closed
    for (Message message; link->TryReceive(message);) inbox->second.messages.push_back(std::move(message));
    inbox->second.isLost = link->IsLost();
  }
}

}  // namespace Viza
