#include "services/rooms/embedded_rooms.h"

#include <algorithm>
#include <utility>

namespace Viza {

/// A client's end of a connection.
class EmbeddedRooms::Link : public RoomConnection {
 public:
  explicit Link(std::shared_ptr<Mailbox> mailbox) : m_mailbox(std::move(mailbox)) {
    const std::lock_guard lock(m_mailbox->mutex);
    m_connection = m_mailbox->nextConnection++;
    m_mailbox->inboxes[m_connection];
  }
  ~Link() override {
    const std::lock_guard lock(m_mailbox->mutex);
    m_mailbox->inboxes.erase(m_connection);
    m_mailbox->clientMessages.push_back({m_connection, {}, true});
  }

  void Send(Bytes message, Delivery) override {
    const std::lock_guard lock(m_mailbox->mutex);
    if (!Inbox().isDisconnected) m_mailbox->clientMessages.push_back({m_connection, std::move(message)});
  }
  bool TryReceive(Bytes& message) override {
    const std::lock_guard lock(m_mailbox->mutex);
    if (Inbox().messages.empty()) return false;
    message = std::move(Inbox().messages.front());
    Inbox().messages.pop_front();
    return true;
  }
  bool IsLost() const override {
    const std::lock_guard lock(m_mailbox->mutex);
    return Inbox().isDisconnected && Inbox().messages.empty();
  }

 private:
  ClientInbox& Inbox() const { return m_mailbox->inboxes.at(m_connection); }

  std::shared_ptr<Mailbox> m_mailbox;
  int m_connection;
};

EmbeddedRooms::EmbeddedRooms(RoomServiceHost& host, int firstConnection, RoomService::Send send)
    : m_mailbox(std::make_shared<Mailbox>(firstConnection)),
      m_service(host, [this, firstConnection, send = std::move(send)](int connection, const Bytes& message,
                                                                      Delivery delivery) {
        if (connection < firstConnection) return send(connection, message, delivery);
        const std::lock_guard lock(m_mailbox->mutex);
        const auto inbox = m_mailbox->inboxes.find(connection);
        if (inbox != m_mailbox->inboxes.end() && !inbox->second.isDisconnected)
          inbox->second.messages.push_back(message);
      }) {}

EmbeddedRooms::~EmbeddedRooms() {
  const std::lock_guard lock(m_mailbox->mutex);
  for (auto& [_, inbox] : m_mailbox->inboxes) inbox.isDisconnected = true;
}

std::unique_ptr<RoomConnection> EmbeddedRooms::Connect() { return std::make_unique<Link>(m_mailbox); }

void EmbeddedRooms::Step(std::int64_t nowMilliseconds) {
  std::vector<ClientMessage> messages;
  {
    const std::lock_guard lock(m_mailbox->mutex);
    messages.swap(m_mailbox->clientMessages);
  }
  for (const ClientMessage& message : messages)
    message.isDisconnect ? m_service.OnConnectionLost(message.connection, m_now)
                         : m_service.Receive(message.connection, message.message, m_now);
  m_service.Step(nowMilliseconds);
  m_now = nowMilliseconds;
}

void EmbeddedRooms::Disconnect(int connection) {
  const std::lock_guard lock(m_mailbox->mutex);
  const auto inbox = m_mailbox->inboxes.find(connection);
  if (inbox == m_mailbox->inboxes.end() || std::exchange(inbox->second.isDisconnected, true)) return;
  std::erase_if(m_mailbox->clientMessages, [=](const auto& sent) { return sent.connection == connection; });
  m_mailbox->clientMessages.push_back({connection, {}, true});
}

}  // namespace Viza
