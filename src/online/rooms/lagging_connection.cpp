#include "online/rooms/lagging_connection.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/world.h"
#include "online/rooms/room_messages.h"

namespace Viza {

static std::int64_t RealMilliseconds() { return World::Current().GetClock().RealMilliseconds(); }

bool LaggingConnection::IsSimulationOff() const {
  return m_lag.delayMilliseconds + m_lag.jitterMilliseconds == 0 && m_lag.lossFraction == 0 &&
         m_incoming.waiting.empty() && m_outgoing.waiting.empty();
}

/// Schedules the arrival of a message. If the message is lost but must arrive, it arrives later, as if it
/// were sent again. Later messages of the same delivery type wait for it.
void LaggingConnection::Schedule(Direction& direction, Message message) {
  const auto randomFraction = [this] { return std::uniform_real_distribution<float>()(m_random); };
  std::int64_t due =
      RealMilliseconds() + m_lag.delayMilliseconds +
      static_cast<std::int32_t>(randomFraction() * static_cast<float>(m_lag.jitterMilliseconds));
  for (std::int32_t resendDelay = 2 * m_lag.delayMilliseconds + m_lag.jitterMilliseconds + 50;
       randomFraction() < m_lag.lossFraction; resendDelay *= 2) {
    if (message.delivery == Delivery::Latest) return;
    due += resendDelay;
  }
  std::int64_t& last = direction.lastArrivalAt[static_cast<int>(message.delivery)];
  direction.waiting.emplace(last = std::max(last, due), std::move(message));
}

void LaggingConnection::Send(Bytes message, Delivery delivery) {
  if (IsSimulationOff()) return m_connection->Send(std::move(message), delivery);
  Schedule(m_outgoing, {std::move(message), delivery});
  SendDueMessages();
}

void LaggingConnection::SendDueMessages() {
  auto& waiting = m_outgoing.waiting;
  while (!waiting.empty() && waiting.begin()->first <= RealMilliseconds()) {
    Message message = std::move(waiting.extract(waiting.begin()).mapped());
    m_connection->Send(std::move(message.bytes), message.delivery);
  }
}

void LaggingConnection::Flush() {
  SendDueMessages();
  m_connection->Flush();
}

/// Returns the type of delivery that the server uses for this message.
static Delivery DeliveryOf(const Bytes& message) {
  const auto is = [&]<class Kind>(Kind) {
    return message[0] == boost::mp11::mp_find<ToClient::Any, Kind>::value;
  };
  return !message.empty() && (is(ToClient::ObjectStates()) || is(ToClient::Pong())) ? Delivery::Latest
                                                                                    : Delivery::Reliable;
}

bool LaggingConnection::TryReceive(Bytes& message) {
  if (IsSimulationOff()) return m_connection->TryReceive(message);
  while (m_connection->TryReceive(message)) Schedule(m_incoming, {message, DeliveryOf(message)});
  auto& waiting = m_incoming.waiting;
  if (waiting.empty() || waiting.begin()->first > RealMilliseconds()) return false;
  message = std::move(waiting.extract(waiting.begin()).mapped().bytes);
  return true;
}

}  // namespace Viza
