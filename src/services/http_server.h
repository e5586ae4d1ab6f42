#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "online/service_transport.h"

namespace Viza {

/// Receives HTTP requests from clients. It has no thread of its own: `Poll` does the work.
///
/// Clients can't be trusted. So a request has a maximum size and time, each address has a maximum number of
/// connections, and slow clients don't delay others.
class HttpServer {
 public:
  using ReplyCallback = std::function<void(ServiceReply)>;
  using RequestHandler = std::function<void(ServiceRequest, ReplyCallback)>;

  /// Port 0 picks a free port. Throws std::runtime_error if it can't listen on the port.
  HttpServer(const std::string& address, int port, RequestHandler handleRequest);
  ~HttpServer();

  int Port() const;
  /// Returns a file descriptor that becomes readable when `Poll` can receive or send data.
  int Descriptor() const;
  /// Whether `Poll` should be called again at once.
  bool ShouldPollAgain() const;
  /// Reads new data and sends finished replies, without blocking. `milliseconds` is the current time.
  void Poll(std::int64_t milliseconds);
  void StopListening();
  /// Whether a client is still waiting for a reply. Requests that haven't arrived completely don't count.
  bool HasPendingRequests() const;

 private:
  struct State;
  std::unique_ptr<State> m_state;
};

}  // namespace Viza
