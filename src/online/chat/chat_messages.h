#pragma once
#include "online/rooms/room_codec.h"

// The messages between clients and the chat service. They use the same port as the rooms. Messages of chat
// clients begin with kChatMessagePrefix, which distinguishes them from those of the rooms.

namespace Viza {

inline constexpr std::uint8_t kChatMessagePrefix = 0xFF;
inline constexpr std::size_t kMaxChatTextBytes = 4'096;

namespace ChatToServer {
struct Hello {
  std::string user, token;
};
BOOST_DESCRIBE_STRUCT(Hello, (), (user, token))
struct Subscribe {
  std::string channel;
};
BOOST_DESCRIBE_STRUCT(Subscribe, (), (channel))
struct Unsubscribe {
  std::string channel;
};
BOOST_DESCRIBE_STRUCT(Unsubscribe, (), (channel))
struct Publish {
  std::string channel, text;
  bool forward;  // whether to store the text in the channel's history, too
};
BOOST_DESCRIBE_STRUCT(Publish, (), (channel, text, forward))
using Any = std::variant<Hello, Subscribe, Unsubscribe, Publish>;
}  // namespace ChatToServer

namespace ChatToClient {
struct SignedIn {};
BOOST_DESCRIBE_STRUCT(SignedIn, (), ())
struct Refused {};  // wrong user id or token
BOOST_DESCRIBE_STRUCT(Refused, (), ())
struct Subscribed {
  std::string channel;
  std::vector<std::string> users;
};
BOOST_DESCRIBE_STRUCT(Subscribed, (), (channel, users))
/// Sent as a reply to Unsubscribe. Also sent if a subscription is refused, or if the user loses access to the
/// channel.
struct Unsubscribed {
  std::string channel;
};
BOOST_DESCRIBE_STRUCT(Unsubscribed, (), (channel))
struct UserChanged {
  std::string channel, user;
  bool isThere;
};
BOOST_DESCRIBE_STRUCT(UserChanged, (), (channel, user, isThere))
struct TextPublished {
  std::string channel, text;
};
BOOST_DESCRIBE_STRUCT(TextPublished, (), (channel, text))
using Any = std::variant<SignedIn, Refused, Subscribed, Unsubscribed, UserChanged, TextPublished>;
}  // namespace ChatToClient

}  // namespace Viza
