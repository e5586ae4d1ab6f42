/*
 * Keeps one connection to the chat server and turns its messages into calls of a ChatListener.
 * Connect opens the connection and sends Hello, but requests for channels are only sent after the
 * server has replied with SignedIn. Service reads the received messages and passes each to the
 * matching Session::OnMessage, which updates the session before it tells the listener. The session
 * remembers a single channel, and the requests and queries check against it.
 */
#include "online/chat/chat_client.h"

#include <algorithm>
#include <optional>

#include "engine/log.h"
#include "engine/world.h"
#include "online/chat/chat_messages.h"

namespace Viza {

static PerWorld<RoomConnectionFactory> s_connectionFactory;

struct ChatClient::Session {
  ChatListener& listener;
  std::unique_ptr<RoomConnection> connection = {};
  bool isSignedIn = false;
  std::string user = {};
  std::optional<ChatChannel> channel = {};  // the channel of the player's clan

  template <class Kind>
  bool Send(const Kind& request) {
    Bytes message;
    if (!connection || !WriteRoomMessage<ChatToServer::Any>(request, message)) return false;
    // The prefix goes in front of the finished message, because the server tells chat from room
    // messages by the first byte.
    message.insert(message.begin(), kChatMessagePrefix);
    connection->Send(std::move(message), Delivery::Reliable);
    return true;
  }
  bool IsInChannel(const std::string& name) const { return channel && channel->Name == name; }
  void Close() {
    connection.reset();
    channel.reset();
    isSignedIn = false;
  }

  void OnMessage(ChatToClient::SignedIn&) {
    isSignedIn = true;
    listener.OnConnected();
  }
  // Closing first lets the listener call Connect again from OnDisconnected, since Connect returns
  // false while a connection exists.
  void OnMessage(ChatToClient::Refused&) {
    Close();
    listener.OnDisconnected(true);
  }
  void OnMessage(ChatToClient::Subscribed& message) {
    // The name is copied, not moved, because the listener still needs it in the next line.
    channel = {message.channel, std::move(message.users)};
    listener.OnSubscribed(message.channel);
  }
  void OnMessage(ChatToClient::Unsubscribed& message) {
    if (IsInChannel(message.channel)) channel.reset();
    listener.OnUnsubscribed(message.channel);
  }
  void OnMessage(ChatToClient::UserChanged& message) {
    if (!IsInChannel(message.channel)) return;
    // Removing the user first keeps the list free of duplicates if the server reports the same
    // arrival twice.
    std::erase(channel->Subscribers, message.user);
    if (message.isThere) channel->Subscribers.push_back(message.user);
    message.isThere ? listener.OnUserSubscribed(message.channel, message.user)
                    : listener.OnUserUnsubscribed(message.channel, message.user);
  }
  void OnMessage(ChatToClient::TextPublished& message) {
    if (IsInChannel(message.channel)) listener.OnMessageReceived(message.channel, message.text);
  }
};

void ChatClient::SetConnectionFactory(RoomConnectionFactory factory) {
  s_connectionFactory = std::move(factory);
}

ChatClient::ChatClient(ChatListener& listener) : m_session(new Session{listener}) {}
ChatClient::~ChatClient() = default;

bool ChatClient::Connect(const std::string& userId, const std::string& token) {
  if (m_session->connection || !*s_connectionFactory) return false;
  m_session->connection = (*s_connectionFactory)();
  m_session->user = userId;
  return m_session->Send(ChatToServer::Hello{userId, token});
}

void ChatClient::Disconnect() {
  // Sends what is still queued before Close destroys the connection. The listener isn't told about
  // a disconnection that the game itself requested.
  if (m_session->connection) m_session->connection->Flush();
  m_session->Close();
}

void ChatClient::Service() {
  Bytes message;
  ChatToClient::Any parsed;
  // The connection is checked before each message, because handling the previous one may have
  // closed it, as Refused does.
  while (m_session->connection && m_session->connection->TryReceive(message)) {
    if (ReadRoomMessage(message, parsed))
      std::visit([this](auto& item) { m_session->OnMessage(item); }, parsed);
    else
      LogWarning("Invalid chat message from the server");
  }
  // Checked only after the loop, so that messages received before the loss are still handled.
  // After a refusal there is no connection left, so OnDisconnected isn't called a second time.
  if (!m_session->connection || !m_session->connection->IsLost()) return;
  m_session->Close();
  m_session->listener.OnDisconnected(false);
}

bool ChatClient::CanChat() const { return m_session->isSignedIn; }
bool ChatClient::CanChatInChannel(const std::string& channel) const {
  return m_session->IsInChannel(channel);
}
// The pointer is only valid until the channel is left or replaced or the session closes, so don't
// keep it across calls of Service.
const ChatChannel* ChatClient::TryGetChannel(const std::string& name) const {
  return m_session->IsInChannel(name) ? &*m_session->channel : nullptr;
}

bool ChatClient::Subscribe(const std::string& channel) {
  return CanChat() && m_session->Send(ChatToServer::Subscribe{channel});
}
bool ChatClient::Unsubscribe(const std::string& channel) {
  if (!CanChat()) return false;
  // Forgets the channel without waiting for the reply. Texts and user changes that still arrive
  // for it are dropped, but OnUnsubscribed is called when the server confirms.
  if (m_session->IsInChannel(channel)) m_session->channel.reset();
  return m_session->Send(ChatToServer::Unsubscribe{channel});
}
bool ChatClient::PublishMessage(const std::string& channel, const std::string& text, bool forward) {
  return CanChatInChannel(channel) && text.size() <= kMaxChatTextBytes &&
         m_session->Send(ChatToServer::Publish{channel, text, forward});
}

}  // namespace Viza
