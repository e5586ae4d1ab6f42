#include "services/message_queue.h"

#include <utility>

namespace Viza {

void MessageQueue::Add(Message message) {
  Clients& clients = m_networks.GetLineToExtend(message.network);
  clients.GetLineToExtend(message.connection).push_back(std::move(message));
}

const MessageQueue::Message& MessageQueue::GetNext() {
  return m_networks.GetNextLine().GetNextLine().front();
}

void MessageQueue::RemoveNext(std::chrono::nanoseconds time) {
  Clients& clients = m_networks.GetNextLine();
  std::deque<Message>& messages = clients.GetNextLine();
  const auto [network, connection] = std::pair(messages.front().network, messages.front().connection);
  messages.pop_front();
  clients.AddTime(connection, time);
  m_networks.AddTime(network, time);
}

void MessageQueue::RemoveAll(NetworkId network, int connection) {
  Clients* clients = m_networks.FindLine(network);
  std::deque<Message>* messages = clients ? clients->FindLine(connection) : nullptr;
  if (!messages || messages->empty()) return;
  messages->clear();
  clients->AddTime(connection, {});
  m_networks.AddTime(network, {});
}

}  // namespace Viza
