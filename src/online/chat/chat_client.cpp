#include "online/chat/chat_client.h"

#include <algorithm>
#include <optional>

#include "engine/log.h"
#include "engine/world.h"
#include "online/chat/chat_messages.h"

namespace Viza {

static PerWorld<OpenRoomLink> s_openLink;

struct ChatClient::Connection {
  ChatListener& listener;
  std::unique_ptr<RoomConnection> link = {};
  bool isWelcome = false;
  std::string user = {};
  std::optional<ChatChannel> channel = {};  // the channel of the player's clan

  template <class Kind>
  bool Send(const Kind& ask) {
    Bytes message;
    if (!link || !WriteRoomMessage<ChatToServer::Any>(ask, message)) return false;
    message.insert(message.begin(), kChatMark);
    link->Send(std::move(message), Delivery::Sure);
    return true;
  }
  bool IsIn(const std::string& name) const { return channel && channel->Name == name; }
  void Close() {
    link.reset();
    channel.reset();
    isWelcome = false;
  }

  void Hear(ChatToClient::Welcome&) {
    isWelcome = true;
    listener.OnConnected();
  }
  void Hear(ChatToClient::Refused&) {
    Close();
    listener.OnDisconnected(true);
  }
  void Hear(ChatToClient::Subscribed& news) {
    channel = {news.channel, std::move(news.users)};
    listener.OnSubscribed(news.channel);
  }
  void Hear(ChatToClient::Unsubscribed& news) {
    if (IsIn(news.channel)) channel.reset();
    listener.OnUnsubscribed(news.channel);
  }
  void Hear(ChatToClient::UserChanged& news) {
    if (!IsIn(news.channel)) return;
    std::erase(channel->Subscribers, news.user);
    if (news.isThere) channel->Subscribers.push_back(news.user);
    news.isThere ? listener.OnUserSubscribed(news.channel, news.user)
                 : listener.OnUserUnsubscribed(news.channel, news.user);
  }
  void Hear(ChatToClient::Said& news) {
    if (IsIn(news.channel)) listener.OnGetMessage(news.channel, news.text);
  }
};

void ChatClient::SetLinks(OpenRoomLink open) { s_openLink = std::move(open); }

ChatClient::ChatClient(ChatListener& listener) : m_connection(new Connection{listener}) {}
ChatClient::~ChatClient() = default;

bool ChatClient::Connect(const std::string& userId, const std::string& token) {
  if (m_connection->link || !*s_openLink) return false;
  m_connection->link = (*s_openLink)();
  m_connection->user = userId;
  return m_connection->Send(ChatToServer::Hello{userId, token});
}

void ChatClient::Disconnect() {
  if (m_connection->link) m_connection->link->Flush();
  m_connection->Close();
}

void ChatClient::Service() {
  Bytes message;
  ChatToClient::Any news;
  while (m_connection->link && m_connection->link->Next(message)) {
    if (ReadRoomMessage(message, news))
      std::visit([this](auto& item) { m_connection->Hear(item); }, news);
    else
      LogWarning("Invalid chat message from the server");
  }
  if (!m_connection->link || !m_connection->link->IsLost()) return;
  m_connection->Close();
  m_connection->listener.OnDisconnected(false);
}

bool ChatClient::CanChat() const { return m_connection->isWelcome; }
bool ChatClient::CanChatInChannel(const std::string& channel) const { return m_connection->IsIn(channel); }
const ChatChannel* ChatClient::TryGetChannel(const std::string& name) const {
  return m_connection->IsIn(name) ? &*m_connection->channel : nullptr;
}

bool ChatClient::Subscribe(const std::string& channel) {
  return CanChat() && m_connection->Send(ChatToServer::Subscribe{channel});
}
bool ChatClient::Unsubscribe(const std::string& channel) {
  if (!CanChat()) return false;
  if (m_connection->IsIn(channel)) m_connection->channel.reset();
  return m_connection->Send(ChatToServer::Unsubscribe{channel});
}
bool ChatClient::PublishMessage(const std::string& channel, const std::string& text, bool forward) {
  return CanChatInChannel(channel) && text.size() <= kLongestChatText &&
         m_connection->Send(ChatToServer::Publish{channel, text, forward});
}

}  // namespace Viza
