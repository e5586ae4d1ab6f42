#pragma once
#include <functional>
#include <string>

namespace Viza {

/// A request to the server, over HTTP or within the process.
struct ServiceRequest {
  std::string path;
  std::string ticket;  // the session ticket of the signed-in player, or empty
  std::string body;
  std::string query = {};            // the part after the path's "?"
  std::string callerNetworkId = {};  // the client's NetworkId as text; empty within the same process
  int protocolVersion = 0;           // the game's protocol version; 0: not sent
  int contentHash = 0;               // the fingerprint of the game's content; 0: not checked
};

/// In seconds. If an account call of a signed-in player changes something, the server remembers the reply for
/// this time. Each account call has its own id, the parameter "call" of the query. If the client gets no
/// reply, it repeats the call with the same id. The server then returns the remembered reply instead of
/// executing the call again.
inline constexpr int kReplyCacheSeconds = 300;

/// Games send a request to this path every `kPresenceIntervalSeconds` seconds, so that the server knows
/// which players are online.
inline constexpr char kPresencePath[] = "/presence";
inline constexpr int kPresenceIntervalSeconds = 20;

inline constexpr char kTicketHeader[] = "X-Authorization";
inline constexpr char kProtocolVersionHeader[] = "X-Conversation";
inline constexpr char kContentHashHeader[] = "X-Content";

struct ServiceReply {
  int status = 0;  // an HTTP status; 0: no reply
  std::string body;
};
/// HTTP status: the server can't save anything now, for example because its disk is full. The request had no
/// effect.
inline constexpr int kStatusCannotSave = 507;
/// HTTP status: the client has loaded other content than the server uses now, so the request had no effect.
inline constexpr int kStatusContentOutdated = 409;

/// Sends a request. The callback receives the reply on the same thread, now or later.
using ServiceTransport = std::function<void(ServiceRequest, std::function<void(ServiceReply)>)>;

}  // namespace Viza
