#include "services/rooms/embedded_rooms.h"

#include <utility>

namespace Viza {

class EmbeddedRooms::Link : public RoomConnection {
 public:
  Link(int connection, std::shared_ptr<ClientInbox> inbox, std::shared_ptr<ClientMessages> clientMessages)
      : m_connection(connection), m_inbox(std::move(inbox)), m_clientMessages(std::move(clientMessages)) {}
  ~Link() override { m_clientMessages->push_back({m_connection, {}, true}); }

  void Send(Bytes message, Delivery) override {
    if (!m_inbox->isDisconnected) m_clientMessages->push_back({m_connection, std::move(message)});
  }
  bool TryReceive(Bytes& message) override {
    if (m_inbox->messages.empty()) return false;
    message = std::move(m_inbox->messages.front());
    m_inbox->messages.pop_front();
    return true;
  }
  bool IsLost() const override { return m_inbox->isDisconnected && m_inbox->messages.empty(); }

 private:
  int m_connection;
  std::shared_ptr<ClientInbox> m_inbox;
  std::shared_ptr<ClientMessages> m_clientMessages;
};

EmbeddedRooms::EmbeddedRooms(RoomServiceHost& host, int firstConnection, RoomService::Send send)
    : m_nextConnection(firstConnection),
      m_service(host, [this, firstConnection, send = std::move(send)](int connection, const Bytes& message,
                                                                      Delivery delivery) {
        if (connection < firstConnection) return send(connection, message, delivery);
        const auto inbox = m_inboxes.find(connection);
        if (inbox != m_inboxes.end()) inbox->second->messages.push_back(message);
      }) {}

EmbeddedRooms::~EmbeddedRooms() {
  while (!m_inboxes.empty()) Disconnect(m_inboxes.begin()->first);
}

std::unique_ptr<RoomConnection> EmbeddedRooms::Connect() {
  const int connection = m_nextConnection++;
  const auto inbox = m_inboxes[connection] = std::make_shared<ClientInbox>();
  return std::make_unique<Link>(connection, inbox, m_clientMessages);
}

void EmbeddedRooms::Step(std::int64_t nowMilliseconds) {
  for (const ClientMessage& message : std::exchange(*m_clientMessages, {})) {
    if (message.isDisconnect) {
      m_inboxes.erase(message.connection);
      m_service.OnConnectionLost(message.connection, m_now);
    } else if (m_inboxes.contains(message.connection)) {
      m_service.Receive(message.connection, message.message, m_now);
    }
  }
  m_service.Step(nowMilliseconds);
  m_now = nowMilliseconds;
}

void EmbeddedRooms::Disconnect(int connection) {
  const auto inbox = m_inboxes.extract(connection);
  if (!inbox) return;
  inbox.mapped()->isDisconnected = true;
  m_clientMessages->push_back({connection, {}, true});
}

}  // namespace Viza
