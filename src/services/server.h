#pragma once
#include <atomic>
#include <memory>
#include <string>

#include "services/embedded_services.h"
#include "services/http_server.h"
#include "services/network_rooms.h"

namespace Viza {

struct ServerSettings {
  ServicesSettings services;
  std::string address = "127.0.0.1";
  int port = 8420;  // of HTTP, and of the rooms over UDP; 0: any free one
};

/// The services as a program: games on this machine or others connect to it.
///
/// One thread does all the work, so that nothing in it needs a lock.
class Server {
 public:
  /// Throws std::runtime_error when it cannot listen there.
  explicit Server(const ServerSettings& settings);

  int Port() const { return m_http.Port(); }
  EmbeddedServices& Answering() { return m_services; }
  /// Answers until `end` is set, and then whatever has been asked by then.
  void Run(const std::atomic<bool>& end);

 private:
  /// Both listen on one port.
  struct Doors {
    Doors(const std::string& address, int port, HttpServer::Ask ask)
        : http(address, port, std::move(ask)), rooms(address, http.Port()) {}
    HttpServer http;
    NetworkRooms rooms;
  };
  std::unique_ptr<Doors> Open(const ServerSettings& settings);

  EmbeddedServices m_services;
  const std::unique_ptr<Doors> m_doors;
  HttpServer& m_http = m_doors->http;
  NetworkRooms& m_rooms = m_doors->rooms;
};

}  // namespace Viza
