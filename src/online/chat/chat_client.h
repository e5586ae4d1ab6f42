#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "online/rooms/room_link.h"

namespace Viza {

/// A channel that the client has subscribed.
struct ChatChannel {
  std::string Name;
  std::vector<std::string> Subscribers;  // the users who are there now, the client's own too
};

/// Hears what happens in the chat, always within ChatClient::Service. Override the calls you need.
class ChatListener {
 public:
  virtual ~ChatListener() = default;
  virtual void OnConnected() {}
  /// With `isRefused`, the service didn't believe who the user is: a new token is needed.
  virtual void OnDisconnected(bool /*isRefused*/) {}
  virtual void OnSubscribed(const std::string& /*channel*/) {}
  virtual void OnUnsubscribed(const std::string& /*channel*/) {}
  virtual void OnUserSubscribed(const std::string& /*channel*/, const std::string& /*user*/) {}
  virtual void OnUserUnsubscribed(const std::string& /*channel*/, const std::string& /*user*/) {}
  virtual void OnGetMessage(const std::string& /*channel*/, const std::string& /*text*/) {}
};

/// A connection to the chat service of the current world: texts in channels, and who reads them.
///
/// The service lets a user into the channel of his clan and into no other. Whatever is asked for is answered
/// later; a request returns false when it can't be sent now.
class ChatClient {
 public:
  /// How the current world's connections are opened; given when the program is put together.
  static void SetLinks(OpenRoomLink open);

  explicit ChatClient(ChatListener& listener);
  ~ChatClient();

  /// The token is that of GetPhotonAuthenticationToken for the application "chat".
  bool Connect(const std::string& userId, const std::string& token);
  void Disconnect();
  /// Once a frame: takes in what has come.
  void Service();

  bool CanChat() const;  // connected, and known to the service
  bool CanChatInChannel(const std::string& channel) const;
  const ChatChannel* TryGetChannel(const std::string& name) const;

  bool Subscribe(const std::string& channel);
  bool Unsubscribe(const std::string& channel);
  /// With `forward` the text is kept and can be read later, as a page of the channel's history.
  bool PublishMessage(const std::string& channel, const std::string& text, bool forward);

 private:
  struct Connection;
  std::unique_ptr<Connection> m_connection;
};

}  // namespace Viza
