#include "services/rooms/embedded_rooms.h"

#include <utility>

namespace Viza {

class EmbeddedRooms::Link : public RoomConnection {
 public:
  Link(int connection, std::shared_ptr<Wire> wire, std::shared_ptr<Speech> speech)
      : m_connection(connection), m_wire(std::move(wire)), m_speech(std::move(speech)) {}
  ~Link() override { m_speech->push_back({m_connection, {}, true}); }

  void Send(Bytes message, Delivery) override {
    if (!m_wire->isCut) m_speech->push_back({m_connection, std::move(message)});
  }
  bool Next(Bytes& message) override {
    if (m_wire->arrived.empty()) return false;
    message = std::move(m_wire->arrived.front());
    m_wire->arrived.pop_front();
    return true;
  }
  bool IsLost() const override { return m_wire->isCut && m_wire->arrived.empty(); }

 private:
  int m_connection;
  std::shared_ptr<Wire> m_wire;
  std::shared_ptr<Speech> m_speech;
};

EmbeddedRooms::EmbeddedRooms(RoomServiceHost host) : EmbeddedRooms(std::move(host), 0, {}) {}

EmbeddedRooms::EmbeddedRooms(RoomServiceHost host, int others, RoomService::Send send)
    : m_nextConnection(others),
      m_service(std::move(host), [this, others, send = std::move(send)](int connection, const Bytes& message,
                                                                        Delivery delivery) {
        if (connection < others) return send(connection, message, delivery);
        const auto wire = m_wires.find(connection);
        if (wire != m_wires.end()) wire->second->arrived.push_back(message);
      }) {}

EmbeddedRooms::~EmbeddedRooms() {
  while (!m_wires.empty()) Cut(m_wires.begin()->first);
}

std::unique_ptr<RoomConnection> EmbeddedRooms::Open() {
  const int connection = m_nextConnection++;
  const auto wire = m_wires[connection] = std::make_shared<Wire>();
  return std::make_unique<Link>(connection, wire, m_speech);
}

void EmbeddedRooms::Step(std::int64_t now) {
  for (const Said& said : std::exchange(*m_speech, {})) {
    if (said.isEnd) {
      m_wires.erase(said.connection);
      m_service.Lost(said.connection, m_turn);
    } else if (m_wires.contains(said.connection)) {
      m_service.Receive(said.connection, said.message, m_turn);
    }
  }
  m_service.Step(now);
  m_turn = now;
}

void EmbeddedRooms::Cut(int connection) {
  const auto wire = m_wires.extract(connection);
  if (!wire) return;
  wire.mapped()->isCut = true;
  m_speech->push_back({connection, {}, true});
}

}  // namespace Viza
