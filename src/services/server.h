#pragma once
#include <atomic>
#include <memory>
#include <optional>
#include <string>

#include "services/ban_socket.h"
#include "services/embedded_services.h"
#include "services/http_server.h"
#include "services/udp_server.h"

namespace Viza {

struct ServerSettings {
  ServicesSettings services;
  std::string address = "127.0.0.1";
  int port = 8420;  // for HTTP (TCP) and the room service (UDP); 0 picks a free port
};

/// The server as a separate program, to which games connect over the network.
///
/// A single thread answers all requests, so most of the code needs no locks.
class Server {
 public:
  /// Throws std::runtime_error if the server can't start, for example because the port is in use.
  explicit Server(const ServerSettings& settings);

  int Port() const { return m_http.Port(); }
  EmbeddedServices& GetEmbeddedServices() { return m_services; }
  /// Answers requests until `isStopRequested` is set. Then finishes the open ones, but only for two seconds.
  void Run(const std::atomic<bool>& isStopRequested);

 private:
  struct Listeners {
    Listeners(const std::string& address, int port, HttpServer::RequestHandler handleRequest)
        : http(address, port, std::move(handleRequest)), rooms(address, http.Port()) {}
    HttpServer http;
    UdpServer rooms;
  };
  std::unique_ptr<Listeners> OpenListeners(const ServerSettings& settings);

  EmbeddedServices m_services;
  std::optional<BanSocket> m_bans;
  const std::unique_ptr<Listeners> m_listeners;
  HttpServer& m_http = m_listeners->http;
  UdpServer& m_rooms = m_listeners->rooms;
};

}  // namespace Viza
