#include "services/server.h"

#include <enet/enet.h>
#include <httplib.h>
#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <chrono>
#include <future>
#include <mutex>
#include <stdexcept>
#include <thread>

#include "online/rooms/network_link.h"
#include "services/rooms/room_service.h"

namespace Viza {

static constexpr std::size_t kLongestBody = 1 << 20;
static constexpr std::size_t kMostClients = 1'000;
static constexpr int kLongestSleep = 10;  // milliseconds

static std::int64_t UnixSeconds() {
  using namespace std::chrono;
  return duration_cast<seconds>(system_clock::now().time_since_epoch()).count();
}

static std::runtime_error CannotListen(const ServerSettings& settings) {
  return std::runtime_error("Cannot listen on " + settings.address + ", port " +
                            std::to_string(settings.port) +
                            ": it is taken, or not an address of this machine");
}

// ---- HTTP

struct Server::Http : httplib::Server {
  struct Job {
    ServiceRequest request;
    std::promise<ServiceReply> reply;
  };

  explicit Http(const ServerSettings& settings) : wake(eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC)) {
    set_keep_alive_max_count(1);  // a kept connection would hold one of few workers
    set_tcp_nodelay(true);
    set_payload_max_length(kLongestBody);
    set_socket_options([](int socket) {  // the library's own choice lets two servers share a port
      const int yes = 1;
      setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    });
    Get("/content/.*", [this](const httplib::Request& request, httplib::Response& response) {
      Answer({request.path, {}, {}}, response, "application/octet-stream");
    });
    Get("/play/.*", [this](const httplib::Request& request, httplib::Response& response) {
      Answer({request.path, {}, {}, QueryOf(request)}, response, "application/json");
    });
    Post("/.*", [this](const httplib::Request& request, httplib::Response& response,
                       const httplib::ContentReader& read) { Take(request, response, read); });
    port = settings.port;
    if (port == 0) {
      port = bind_to_any_port(settings.address);
    } else if (!bind_to_port(settings.address, port)) {
      port = -1;
    }
    if (port < 0) throw CannotListen(settings);
    ::listen(svr_sock_, 128);  // the library's own 5 keep clients waiting that come together
  }
  ~Http() override { ::close(wake); }

  // ---- In a worker
  static std::string QueryOf(const httplib::Request& request) {
    const std::size_t mark = request.target.find('?');
    return mark == std::string::npos ? std::string() : request.target.substr(mark + 1);
  }
  void Take(const httplib::Request& request, httplib::Response& response,
            const httplib::ContentReader& read) {
    ServiceRequest asked{request.path, request.get_header_value(kTicketHeader), {}, QueryOf(request)};
    const bool isWhole = read([&](const char* data, std::size_t length) {
      asked.body.append(data, length);
      return asked.body.size() <= kLongestBody;
    });
    if (isWhole) {
      Answer(std::move(asked), response, "application/json");
    } else {
      response.status = 413;
    }
  }

  /// Hands the request to the logic and waits for its answer.
  void Answer(ServiceRequest request, httplib::Response& response, const char* type) {
    auto job = std::make_shared<Job>(std::move(request));
    auto answer = job->reply.get_future();
    {
      const std::lock_guard lock(mutex);
      jobs.push_back(std::move(job));
    }
    eventfd_write(wake, 1);
    ServiceReply reply = answer.get();
    response.status = reply.status;
    response.set_content(std::move(reply.body), type);
  }

  // ---- In the logic's thread
  void PassOn(EmbeddedServices& services) {
    eventfd_t count;
    eventfd_read(wake, &count);
    std::vector<std::shared_ptr<Job>> round;
    {
      const std::lock_guard lock(mutex);
      round.swap(jobs);
    }
    for (const std::shared_ptr<Job>& job : round)
      services.Ask(std::move(job->request),
                   [job](ServiceReply reply) { job->reply.set_value(std::move(reply)); });
  }

  int port = 0;
  int wake;
  std::mutex mutex;
  std::vector<std::shared_ptr<Job>> jobs;
};

// ---- Rooms

struct Server::Rooms {
  Rooms(const ServerSettings& settings, int port) {
    StartNetwork();
    ENetAddress address{};
    address.port = static_cast<enet_uint16>(port);
    if (enet_address_set_host_ip(&address, settings.address.c_str()) == 0)
      host = enet_host_create(&address, kMostClients, kNetworkChannels, 0, 0);
    if (!host) throw CannotListen(settings);
    host->maximumPacketSize = kLongestRoomMessage;
  }
  ~Rooms() { enet_host_destroy(host); }

  std::int64_t Now() const {
    using namespace std::chrono;
    return 1'000 + duration_cast<milliseconds>(steady_clock::now() - start).count();
  }
  void Listen(RoomService& service) {
    const std::int64_t now = Now();
    ENetEvent event;
    while (enet_host_service(host, &event, 0) > 0) {
      const int connection = static_cast<int>(event.peer - host->peers);
      if (event.type == ENET_EVENT_TYPE_CONNECT) {
        JudgeBySilence(*event.peer);
      } else if (event.type == ENET_EVENT_TYPE_DISCONNECT) {
        service.Lost(connection, now);
      } else if (event.type == ENET_EVENT_TYPE_RECEIVE) {
        Hear(*event.peer);
        service.Receive(connection, {event.packet->data, event.packet->dataLength}, now);
        enet_packet_destroy(event.packet);
      }
    }
    if (now >= nextLook) HangUpSilent(service, now);
  }
  void HangUpSilent(RoomService& service, std::int64_t now) {
    nextLook = now + 100;
    for (std::size_t i = 0; i < host->peerCount; ++i) {
      if (!IsSilent(host->peers[i])) continue;
      enet_peer_reset(&host->peers[i]);
      service.Lost(static_cast<int>(i), now);
    }
  }

  ENetHost* host = nullptr;
  std::int64_t nextLook = 0;
  const std::chrono::steady_clock::time_point start = std::chrono::steady_clock::now();
};

// ---- Both

Server::Server(const ServerSettings& settings)
    : m_services(settings.services, static_cast<int>(kMostClients),
                 [this](int connection, const Bytes& message, Delivery delivery) {
                   SendPacket(m_rooms->host->peers[connection], message, delivery);
                 }),
      m_http(std::make_unique<Http>(settings)),
      m_rooms(std::make_unique<Rooms>(settings, m_http->port)) {}
Server::~Server() = default;

int Server::Port() const { return m_http->port; }

void Server::Run(const std::atomic<bool>& end) {
  std::atomic<bool> hasEnded = false;
  std::thread web([&] {
    m_http->listen_after_bind();
    hasEnded = true;
  });
  for (bool isEnding = false; !hasEnded;) {
    if (end && !isEnding && m_http->is_running()) {
      isEnding = true;
      m_http->stop();  // its workers still wait for their answers
    }
    pollfd sources[] = {{m_rooms->host->socket, POLLIN, 0}, {m_http->wake, POLLIN, 0}};
    poll(sources, 2, kLongestSleep);
    m_rooms->Listen(m_services.Rooms().Service());
    m_http->PassOn(m_services);
    m_services.Step(m_rooms->Now(), UnixSeconds());
    enet_host_flush(m_rooms->host);
  }
  web.join();
}

}  // namespace Viza
