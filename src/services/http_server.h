#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "online/service_transport.h"

namespace Viza {

/// Hears the games' requests over HTTP, in the turns of a thread that does other work as well.
///
/// Strangers reach it: a request has a size, a time and a place among those of its address, and who dawdles
/// keeps nobody else waiting.
class HttpServer {
 public:
  using Reply = std::function<void(ServiceReply)>;
  using Ask = std::function<void(ServiceRequest, Reply)>;

  /// On any free port when it is 0. Throws std::runtime_error when it cannot listen there.
  HttpServer(const std::string& address, int port, Ask ask);
  ~HttpServer();

  int Port() const;
  /// Becomes readable when something comes.
  int Descriptor() const;
  /// Whether something that came before waits for the next turn.
  bool HasMore() const;
  /// Reads what has come and sends what has been answered; never waits.
  void Turn(std::int64_t milliseconds);
  /// Nobody new comes in.
  void StopListening();
  /// Whether somebody still waits for an answer. Whoever is still speaking is not waited for.
  bool HasUnanswered() const;

 private:
  struct State;
  std::unique_ptr<State> m_state;
};

}  // namespace Viza
