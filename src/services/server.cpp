#include "services/server.h"

#include <poll.h>

#include <chrono>
#include <filesystem>
#include <optional>
#include <stdexcept>
#include <utility>

#include "engine/format.h"
#include "engine/log.h"

namespace Viza {

static constexpr int kMaxWaitMilliseconds = 10;
// How long open requests can delay the server's end. Clients that read their replies slowly need much longer.
static constexpr std::int64_t kMaxStoppingMilliseconds = 2'000;
// Time limit of a batch of requests or room messages
static constexpr std::chrono::milliseconds kMaxTurnDuration{5};

static std::int64_t UnixSeconds() {
  using namespace std::chrono;
  return duration_cast<seconds>(system_clock::now().time_since_epoch()).count();
}

/// Adds the settings that a separate server needs. Throws if the content folder lacks the title data or the
/// bots.
static ServicesSettings WithServerSettings(ServicesSettings settings) {
  for (const char* part : {"titledata", "bots"})
    if (!settings.content.empty() && !std::filesystem::exists(settings.content / part))
      throw std::runtime_error(
          Format("There is no {0}/ in the content folder {1}", part, settings.content.string()));
  settings.maxTurnDuration = kMaxTurnDuration;
  settings.dataUse = DataUse::Server;
  return settings;
}

Server::Server(const ServerSettings& settings)
    : m_services(
          WithServerSettings(settings.services), static_cast<int>(UdpServer::kMaxConnections),
          [this](int connection, const Bytes& message, Delivery delivery) {
            m_rooms.Send(connection, message, delivery);
          },
          [this](int connection) { return m_rooms.AddressOf(connection); }),
      m_listeners(OpenListeners(settings)) {
  const World::Scope scope(m_services.GetServices().GetWorld());
  if (!settings.services.dataFolder.empty())
    CatchAndLog("--ban and --unban only work while the server is stopped",
                [&] { m_bans.emplace(settings.services.dataFolder); });
}

/// Opens the ports for HTTP and the room service. With port 0, tries several free ports, because a port that
/// is free for HTTP may be in use over UDP.
std::unique_ptr<Server::Listeners> Server::OpenListeners(const ServerSettings& settings) {
  const HttpServer::RequestHandler handleRequest = [this](ServiceRequest request,
                                                          HttpServer::ReplyCallback reply) {
    m_services.QueueRequest(std::move(request), std::move(reply));
  };
  for (int triesLeft = settings.port == 0 ? 20 : 1;;) {
    try {
      return std::make_unique<Listeners>(settings.address, settings.port, handleRequest);
    } catch (const std::runtime_error&) {
      if (--triesLeft == 0) throw;
    }
  }
}

void Server::Run(const std::atomic<bool>& isStopRequested) {
  const World::Scope scope(m_services.GetServices().GetWorld());  // the rooms log their messages there
  std::optional<std::int64_t> endsAt;                             // set once the server is stopping
  while (!endsAt || (m_http.HasPendingRequests() && m_rooms.Now() < *endsAt)) {
    if (!endsAt && isStopRequested) {
      m_http.StopListening();
      endsAt = m_rooms.Now() + kMaxStoppingMilliseconds;
    }
    pollfd sources[] = {{m_rooms.Descriptor(), POLLIN, 0}, {m_http.Descriptor(), POLLIN, 0}};
    poll(sources, 2,
         m_http.ShouldPollAgain() || m_services.HasQueuedRequests() || m_rooms.HasPendingMessages()
             ? 0
             : kMaxWaitMilliseconds);
    m_http.Poll(m_rooms.Now());
    if (m_bans)
      m_bans->HandleNextRequest(
          [this](const BanRequest& ban) { return m_services.Ban(ban.player, ban.reason, ban.until); });
    m_services.Step(m_rooms.Now(), UnixSeconds());
    m_http.Poll(m_rooms.Now());
    // Last, because the replies are sent right after this. So a slow request delays a battle only once.
    m_rooms.ReceiveMessages(m_services.GetRooms().GetService(), kMaxTurnDuration);
    m_rooms.Flush();
  }
}

}  // namespace Viza
