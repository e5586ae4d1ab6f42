#pragma once
#include <functional>
#include <string>

namespace Viza {

/// A request to the services, by whatever road it travels.
struct ServiceRequest {
  std::string path;
  std::string ticket;  // of the signed-in player, or empty
  std::string body;
  std::string query = {};   // what stands behind the path's "?"
  std::string caller = {};  // the network address that it came from; empty for the same process
  int conversation = 0;     // that the game speaks; 0: a game from before there were numbers
  int content = 0;          // the fingerprint of what the game has read; 0: that doesn't matter
};

/// Who gets no answer to a call asks again under the same number, which the query tells as "call". For so
/// many seconds the services repeat what they have answered, and do nothing twice.
inline constexpr int kAnswersKept = 300;

/// The ticket's place in a request by HTTP.
inline constexpr char kTicketHeader[] = "X-Authorization";
inline constexpr char kConversationHeader[] = "X-Conversation";
inline constexpr char kContentHeader[] = "X-Content";

struct ServiceReply {
  int status = 0;  // as HTTP counts; 0: no reply came
  std::string body;
};
/// The services' disk is full, or fails: nothing was done.
inline constexpr int kNothingSaved = 507;
/// Whoever asks has read another content than is served now: nothing was done.
inline constexpr int kContentIsOld = 409;

/// Sends a request and calls back exactly once, on the same thread, now or later.
using ServiceTransport = std::function<void(ServiceRequest, std::function<void(ServiceReply)>)>;

}  // namespace Viza
