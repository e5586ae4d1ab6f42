#pragma once
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "online/rooms/room_connection.h"

namespace Viza {

/// A channel to which the client has subscribed.
struct ChatChannel {
  std::string Name;
  std::vector<std::string> Subscribers;  // the users in the channel now, including the client's own
};

/// Receives the events of the chat, always during a call of ChatClient::Service. Override the functions you
/// need.
class ChatListener {
 public:
  virtual ~ChatListener() = default;
  virtual void OnConnected() {}
  /// `isRefused`: the server didn't accept the user id or the token.
  virtual void OnDisconnected(bool /*isRefused*/) {}
  virtual void OnSubscribed(const std::string& /*channel*/) {}
  virtual void OnUnsubscribed(const std::string& /*channel*/) {}
  virtual void OnUserSubscribed(const std::string& /*channel*/, const std::string& /*user*/) {}
  virtual void OnUserUnsubscribed(const std::string& /*channel*/, const std::string& /*user*/) {}
  virtual void OnMessageReceived(const std::string& /*channel*/, const std::string& /*text*/) {}
};

/// A connection to the chat service, for messages in a channel and the list of its users.
///
/// Users can only subscribe to the channel of their own clan. Results of requests arrive later. A request
/// returns false if it isn't sent.
class ChatClient {
 public:
  /// Sets how the current world's connections are opened. Called at start-up.
  static void SetConnectionFactory(RoomConnectionFactory factory);

  explicit ChatClient(ChatListener& listener);
  ~ChatClient();

  /// `token` comes from GetPhotonAuthenticationToken for the application "chat".
  bool Connect(const std::string& userId, const std::string& token);
  void Disconnect();
  /// Processes the received messages. Must be called once per frame.
  void Service();

  bool CanChat() const;  // connected and signed in
  bool CanChatInChannel(const std::string& channel) const;
  const ChatChannel* TryGetChannel(const std::string& name) const;

  bool Subscribe(const std::string& channel);
  bool Unsubscribe(const std::string& channel);
  /// `forward`: the text is also stored in the channel's history, where it can be read later.
  bool PublishMessage(const std::string& channel, const std::string& text, bool forward);

 private:
  struct Session;
  std::unique_ptr<Session> m_session;
};

}  // namespace Viza
