#include "services/http_server.h"

#include <arpa/inet.h>
#include <microhttpd.h>
#include <sys/socket.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstring>
#include <functional>
#include <numeric>
#include <optional>
#include <stdexcept>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "engine/device/encoding.h"
#include "engine/read_number.h"
#include "services/networks.h"
#include "services/service_request.h"

namespace Viza {

namespace {

constexpr std::size_t kBytesPerConnection = 32 * 1024;  // must be enough for a request's headers
constexpr unsigned kMaxConnections = 800, kMaxConnectionsPerAddress = 256;
constexpr std::size_t kReservedConnections = 100;  // kept free for new connections
constexpr unsigned kIdleTimeoutSeconds = 10;
constexpr std::int64_t kRequestTimeoutMilliseconds = 30'000;  // for one request and its reply
// The time limit grows by 1 ms for this many bytes of the reply.
constexpr std::size_t kMinBytesPerMillisecond = 8;
constexpr std::int64_t kCheckIntervalMilliseconds = 1'000;

struct Connection {
  std::int64_t deadlineStart;
  NetworkId network;
  bool isClosing = false;
};

struct Request {
  MHD_Connection* connection;
  ServiceRequest serviceRequest;
  std::optional<ServiceReply> reply = {};
  bool isTooLong = false, isWaiting = false;
};

MHD_Result Send(MHD_Connection* connection, const ServiceReply& reply, const char* type) {
  MHD_Response* response = MHD_create_response_from_buffer(
      reply.body.size(), const_cast<char*>(reply.body.data()), MHD_RESPMEM_MUST_COPY);
  if (!response) return MHD_NO;
  MHD_add_response_header(response, "Content-Type", type);
  // Closes the connection after the reply, so that kRequestTimeoutMilliseconds applies to a single request.
  MHD_add_response_header(response, "Connection", "close");
  const MHD_Result result = MHD_queue_response(connection, static_cast<unsigned>(reply.status), response);
  MHD_destroy_response(response);
  return result;
}

const char* ContentTypeOf(std::string_view path) {
  if (path.starts_with("/content/")) return "application/octet-stream";
  return path == kDecksPagePath ? "text/html; charset=utf-8" : "application/json";
}

NetworkId GetClientNetwork(MHD_Connection* connection) {
  const auto* info = MHD_get_connection_info(connection, MHD_CONNECTION_INFO_CLIENT_ADDRESS);
  return info ? GetNetworkId(*info->client_addr) : NetworkId{};
}

/// Rebuilds the query string from the arguments into which the library has split it.
std::string GetQueryString(MHD_Connection* connection) {
  std::string query;
  const auto add = [](void* to, MHD_ValueKind, const char* name, const char* value) {
    auto& text = *static_cast<std::string*>(to);
    text += (text.empty() ? "" : "&") + PercentEncode(name) + "=" + PercentEncode(value ? value : "");
    return MHD_YES;
  };
  MHD_get_connection_values(connection, MHD_GET_ARGUMENT_KIND, add, &query);
  return query;
}

/// Returns why the library couldn't listen on an address, and what to do. The library doesn't report the
/// reason, so this tries to use the address again.
std::string DescribeBindError(const auto& address) {
  const auto& socketAddress = reinterpret_cast<const sockaddr&>(address);
  const int socket = ::socket(socketAddress.sa_family, SOCK_STREAM | SOCK_CLOEXEC, 0), yes = 1;
  // Each call only runs if the previous one succeeded, so that errno is from the first failure. SO_REUSEADDR
  // ignores the last server's closed connections.
  const bool isFree = socket >= 0 && setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes) == 0 &&
                      bind(socket, &socketAddress, sizeof address) == 0 && listen(socket, 1) == 0;
  const int error = isFree ? 0 : errno;
  close(socket);
  switch (error) {
    case EACCES:
      return "your user has no permission to use ports below 1024. Choose a higher one with --port";
    case EADDRINUSE:
      return "another program uses the port. Choose another one with --port";
    case EADDRNOTAVAIL:
      return "the address isn't one of this machine's. With --address 0.0.0.0, the server listens on all of "
             "them";
    default:
      return error == 0 ? "unknown error" : std::strerror(error);
  }
}

}  // namespace

struct HttpServer::State {
  RequestHandler handleRequest;
  MHD_Daemon* daemon = nullptr;
  std::unordered_map<Request*, std::shared_ptr<Request>> requests;
  std::unordered_map<MHD_Connection*, Connection> connections;
  std::int64_t now = 0, nextCheckAt = 0;

  // Called by libmicrohttpd
  static MHD_Result OnRequestData(void* self, MHD_Connection* connection, const char* path,
                                  const char* method, const char*, const char* data, std::size_t* length,
                                  void** request) {
    State& state = *static_cast<State*>(self);
    if (!*request) return state.StartRequest(connection, path, method, request);
    return state.ContinueRequest(*static_cast<Request*>(*request), data, *length);
  }
  static void OnRequestCompleted(void* self, MHD_Connection*, void** request, MHD_RequestTerminationCode) {
    static_cast<State*>(self)->requests.erase(static_cast<Request*>(*request));
  }
  static void OnConnectionChanged(void* self, MHD_Connection* connection, void**,
                                  MHD_ConnectionNotificationCode event) {
    State& state = *static_cast<State*>(self);
    if (event == MHD_CONNECTION_NOTIFY_STARTED) {
      state.connections[connection] = {state.now, GetClientNetwork(connection)};
    } else {
      state.connections.erase(connection);
    }
  }

  MHD_Result StartRequest(MHD_Connection* connection, const char* path, std::string_view method,
                          void** requestPointer) {
    const std::string_view requestedPath(path);
    const bool mayGet = requestedPath.starts_with("/content/") || requestedPath.starts_with("/play/") ||
                        requestedPath == kDecksPagePath;
    if (!(mayGet && method == MHD_HTTP_METHOD_GET) && method != MHD_HTTP_METHOD_POST)
      return Send(connection, {404, "{}"}, "application/json");
    const char* length =
        MHD_lookup_connection_value(connection, MHD_HEADER_KIND, MHD_HTTP_HEADER_CONTENT_LENGTH);
    if (length && ReadNumber<std::size_t>(length).value_or(~std::size_t{0}) > kMaxBodyBytes)
      return Send(connection, {413, "{}"}, "application/json");  // replies without receiving the body
    const char* ticket = MHD_lookup_connection_value(connection, MHD_HEADER_KIND, kTicketHeader);
    const auto number = [connection](const char* header) {
      const char* text = MHD_lookup_connection_value(connection, MHD_HEADER_KIND, header);
      return ReadNumber<int>(text ? text : "").value_or(0);
    };
    const auto request =
        std::make_shared<Request>(Request{connection,
                                          {.path = path,
                                           .ticket = ticket ? ticket : "",
                                           .query = GetQueryString(connection),
                                           .callerNetworkId = DescribeNetwork(GetClientNetwork(connection)),
                                           .protocolVersion = number(kProtocolVersionHeader),
                                           .contentHash = number(kContentHashHeader)}});
    requests[request.get()] = request;
    *requestPointer = request.get();
    return MHD_YES;
  }

  MHD_Result ContinueRequest(Request& request, const char* data, std::size_t& length) {
    if (length > 0) {  // a part of the body
      request.isTooLong = request.isTooLong || request.serviceRequest.body.size() + length > kMaxBodyBytes;
      if (!request.isTooLong) request.serviceRequest.body.append(data, length);
      length = 0;
      return MHD_YES;
    }
    if (request.isTooLong) request.reply = {413, "{}"};
    if (request.reply) {
      const auto entry = connections.find(request.connection);
      if (entry != connections.end())
        entry->second.deadlineStart +=
            static_cast<std::int64_t>(request.reply->body.size() / kMinBytesPerMillisecond);
      return Send(request.connection, *request.reply, ContentTypeOf(request.serviceRequest.path));
    }
    request.isWaiting = true;
    MHD_suspend_connection(request.connection);
    ServiceRequest receivedRequest = std::move(request.serviceRequest);
    request.serviceRequest.path = receivedRequest.path;
    handleRequest(std::move(receivedRequest),
                  [waiting = std::weak_ptr(requests.at(&request))](ServiceReply reply) {
                    if (const auto request = waiting.lock()) Reply(*request, std::move(reply));
                  });
    return MHD_YES;
  }

  static void Reply(Request& request, ServiceReply reply) {
    if (!std::exchange(request.isWaiting, false)) return;
    request.reply = std::move(reply);
    MHD_resume_connection(request.connection);
  }

  static void CloseConnection(MHD_Connection* connection, Connection& state) {
    state.isClosing = true;
    if (const auto* info = MHD_get_connection_info(connection, MHD_CONNECTION_INFO_CONNECTION_FD))
      ::shutdown(info->connect_fd, SHUT_RDWR);
  }
  /// Closes connections that have been open for too long. The library closes only silent ones, not those that
  /// send a byte now and then.
  void CloseOverdueConnections() {
    if (now < nextCheckAt) return;
    nextCheckAt = now + kCheckIntervalMilliseconds;
    for (auto& [connection, state] : connections)
      if (now - state.deadlineStart >= kRequestTimeoutMilliseconds) CloseConnection(connection, state);
  }
  /// When few connections are free, closes connections of the networks that have the most, the oldest first.
  void CloseExcessConnections() {
    if (connections.size() + kReservedConnections <= kMaxConnections) return;
    std::vector<std::pair<MHD_Connection*, Connection*>> open;
    for (auto& [connection, state] : connections)
      if (!state.isClosing) open.emplace_back(connection, &state);
    if (open.size() + kReservedConnections <= kMaxConnections) return;
    const std::size_t tooMany = open.size() + kReservedConnections - kMaxConnections;
    std::ranges::sort(open, std::greater(), [](const auto& entry) { return entry.second->deadlineStart; });
    std::vector<NetworkId> networks;
    for (const auto& [_, state] : open) networks.push_back(state->network);
    const std::vector<int> ranks = GetRanksInNetworks(networks);
    std::vector<std::size_t> order(open.size());
    std::iota(order.begin(), order.end(), std::size_t{0});
    std::ranges::stable_sort(order, std::greater(), [&](std::size_t i) { return ranks[i]; });
    for (std::size_t i = 0; i < tooMany; ++i) CloseConnection(open[order[i]].first, *open[order[i]].second);
  }
};

HttpServer::HttpServer(const std::string& address, int port, RequestHandler handleRequest)
    : m_state(std::make_unique<State>()) {
  m_state->handleRequest = std::move(handleRequest);
  sockaddr_in ipv4Address{};
  sockaddr_in6 ipv6Address{};
  ipv4Address.sin_family = AF_INET;
  ipv6Address.sin6_family = AF_INET6;
  ipv4Address.sin_port = ipv6Address.sin6_port = htons(static_cast<std::uint16_t>(port));
  const bool isIpv6 = inet_pton(AF_INET6, address.c_str(), &ipv6Address.sin6_addr) == 1;
  if (isIpv6 || inet_pton(AF_INET, address.c_str(), &ipv4Address.sin_addr) == 1)
    m_state->daemon = MHD_start_daemon(
        MHD_USE_EPOLL | MHD_ALLOW_SUSPEND_RESUME | (isIpv6 ? MHD_USE_DUAL_STACK : 0), 0, nullptr, nullptr,
        &State::OnRequestData, m_state.get(), MHD_OPTION_SOCK_ADDR,
        isIpv6 ? static_cast<const void*>(&ipv6Address) : &ipv4Address, MHD_OPTION_CONNECTION_LIMIT,
        kMaxConnections, MHD_OPTION_PER_IP_CONNECTION_LIMIT, kMaxConnectionsPerAddress,
        MHD_OPTION_CONNECTION_TIMEOUT, kIdleTimeoutSeconds, MHD_OPTION_CONNECTION_MEMORY_LIMIT,
        kBytesPerConnection, MHD_OPTION_NOTIFY_COMPLETED, &State::OnRequestCompleted, m_state.get(),
        MHD_OPTION_NOTIFY_CONNECTION, &State::OnConnectionChanged, m_state.get(), MHD_OPTION_END);
  else
    throw std::runtime_error("--address: " + address + " isn't an IP address");
  if (!m_state->daemon)
    throw std::runtime_error("Cannot listen on " + address + ", port " + std::to_string(port) + ": " +
                             (isIpv6 ? DescribeBindError(ipv6Address) : DescribeBindError(ipv4Address)));
}

HttpServer::~HttpServer() {
  for (const auto& [_, request] : m_state->requests) State::Reply(*request, {503, "{}"});
  MHD_stop_daemon(m_state->daemon);
}

int HttpServer::Port() const { return MHD_get_daemon_info(m_state->daemon, MHD_DAEMON_INFO_BIND_PORT)->port; }
int HttpServer::Descriptor() const {
  return MHD_get_daemon_info(m_state->daemon, MHD_DAEMON_INFO_EPOLL_FD)->epoll_fd;
}

bool HttpServer::ShouldPollAgain() const {
  MHD_UNSIGNED_LONG_LONG milliseconds = 0;
  return MHD_get_timeout(m_state->daemon, &milliseconds) == MHD_YES && milliseconds == 0;
}

void HttpServer::Poll(std::int64_t milliseconds) {
  m_state->now = milliseconds;
  MHD_run(m_state->daemon);
  m_state->CloseOverdueConnections();
  m_state->CloseExcessConnections();
}

void HttpServer::StopListening() {
  if (const int listening = MHD_quiesce_daemon(m_state->daemon); listening >= 0) ::close(listening);
}

bool HttpServer::HasPendingRequests() const {
  return std::ranges::any_of(m_state->requests,
                             [](auto& entry) { return entry.second->isWaiting || entry.second->reply; });
}

}  // namespace Viza
