// Measures how long expensive requests block the room service. The time should stay below 20 ms. Also
// measures how long it takes to store a chat message in a long history.
#include <arpa/inet.h>
#include <benchmark/benchmark.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <thread>

#include "engine/device/encoding.h"
#include "online/accounts/account_calls.h"
#include "online/rooms/network_connection.h"
#include "online/rooms/room_messages.h"
#include "services/clans/clan_history.h"
#include "services/clans/clans.h"
#include "services/server.h"

namespace Viza {
namespace {

using Time = std::chrono::steady_clock;

struct RunningServer {
  ~RunningServer() {
    shouldStop = true;
    thread.join();
  }
  std::atomic<bool> shouldStop = false;
  Server server{{.services = {.content = ASSETS_SOURCE "/content", .logSink = [](auto, auto) {}}, .port = 0}};
  std::thread thread{[this] { server.Run(shouldStop); }};
};

int SendRequest(int port, const ServiceRequest& request) {
  const int socket = ::socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in address{.sin_family = AF_INET, .sin_port = htons(static_cast<std::uint16_t>(port))};
  inet_pton(AF_INET, "127.0.0.1", &address.sin_addr);
  const std::string text = "POST " + request.path + " HTTP/1.1\r\nHost: a\r\n" + kTicketHeader + ": " +
                           request.ticket + "\r\nContent-Length: " + std::to_string(request.body.size()) +
                           "\r\n\r\n" + request.body;
  if (::connect(socket, reinterpret_cast<sockaddr*>(&address), sizeof address) == 0)
    for (std::size_t sent = 0; sent < text.size();) {
      const ssize_t now = ::send(socket, text.data() + sent, text.size() - sent, MSG_NOSIGNAL);
      if (now <= 0) break;
      sent += static_cast<std::size_t>(now);
    }
  return socket;
}
std::string ReceiveBodyAndClose(int socket) {
  std::string all, part(65'536, '\0');
  for (ssize_t size; (size = ::recv(socket, part.data(), part.size(), 0)) > 0;)
    all.append(part, 0, static_cast<std::size_t>(size));
  ::close(socket);
  return all.substr(std::min(all.find("\r\n\r\n"), all.size()));
}
std::string SendAndReceive(int port, const ServiceRequest& request) {
  return ReceiveBodyAndClose(SendRequest(port, request));
}

/// A client of the room service. Ping returns the time until the reply, in milliseconds.
class PingClient {
 public:
  explicit PingClient(int port) : m_connection(OpenNetworkConnection("127.0.0.1", port)) { Ping(), Ping(); }
  double Ping() {
    const auto start = Time::now();
    Bytes message;
    WriteRoomMessage<ToServer::Any>(ToServer::Ping{1}, message);
    m_connection->Send(message, Delivery::Reliable);
    m_connection->Flush();
    while (!m_connection->TryReceive(message)) std::this_thread::yield();
    return std::chrono::duration<double, std::milli>(Time::now() - start).count();
  }

 private:
  std::unique_ptr<RoomConnection> m_connection;
};

std::string RepeatWithCommas(int count, std::string_view text) {
  std::string all;
  for (int i = 0; i < count; ++i) all.append(i > 0 ? "," : "").append(text);
  return all;
}
std::string FunctionCallJson(const std::string& name, const std::string& parameters) {
  std::string inner = ToBase64(parameters);
  std::ranges::reverse(inner);
  return R"({"FunctionName":")" + name + R"(","FunctionParameter":{"param":")" + ToBase64(inner) + "\"}}";
}

std::string SignIn(int port) {
  const std::string reply = SendAndReceive(
      port, {"/account/LoginWithCustomID", "", R"({"CustomId":"stranger","CreateAccount":true})"});
  const std::string mark = R"("SessionTicket":")";
  const std::size_t begin = reply.find(mark) + mark.size();
  return reply.substr(begin, reply.find('"', begin) - begin);
}

/// Sends 100 requests at once, and measures the longest ping until all are answered. Reports the median of a
/// few runs, because other programs use this machine too.
void LongestPingDuring(benchmark::State& state, const ServiceRequest& requestWithoutTicket) {
  RunningServer running;
  const int port = running.server.Port();
  ServiceRequest request = requestWithoutTicket;
  request.ticket = SignIn(port);
  SendAndReceive(port, {"/account/AddUsernamePassword", request.ticket,
                        R"({"Username":"somebody","Email":"a@b","Password":"his own"})"});
  PingClient waiting(port);
  std::vector<double> longest;
  for (auto _ : state) {
    std::atomic<bool> isOver = false;
    std::thread requestThread([&] {
      std::vector<int> sockets;
      for (int i = 0; i < 100; ++i) sockets.push_back(SendRequest(port, request));
      for (const int socket : sockets) ReceiveBodyAndClose(socket);
      isOver = true;
    });
    longest.push_back(0);
    while (!isOver) longest.back() = std::max(longest.back(), waiting.Ping());
    requestThread.join();
  }
  std::ranges::sort(longest);
  state.counters["ms at most"] = longest[longest.size() / 2];
}
#define LONGEST_PING_DURING(name, ...)                    \
  BENCHMARK_CAPTURE(LongestPingDuring, name, __VA_ARGS__) \
      ->Iterations(3)                                     \
      ->UseRealTime()                                     \
      ->Unit(benchmark::kMillisecond)
LONGEST_PING_DURING(nothing, {"/nowhere", "", ""});
LONGEST_PING_DURING(wrong_passwords,
                    {"/account/LoginWithPlayFab", "", R"({"Username":"somebody","Password":"a guess"})"});
LONGEST_PING_DURING(attacks_on_a_board,
                    {"/play/ai-play/play", "",
                     R"({"player":{"fieldTowers":[)" +
                         RepeatWithCommas(15, R"({"coordinate":[0,0],"name":"Fire","dotCount":1})") +
                         R"(],"attackStates":[)" + RepeatWithCommas(5'200, R"({"targetCoord":[0,0]})") +
                         "]}}"});
LONGEST_PING_DURING(rejected_users, {"/account/ExecuteCloudScript", "",
                                     FunctionCallJson("rejects", R"({"titlePlayerAccounts":[)" +
                                                                     RepeatWithCommas(23'000, "{}") + "]}")});
LONGEST_PING_DURING(nested_lists,
                    {"/account/UpdateUserData", "", "[" + RepeatWithCommas(43'000, "[]") + "]"});
LONGEST_PING_DURING(a_long_name, {"/account/ExecuteCloudScript", "",
                                  FunctionCallJson("buyChangeNickname",
                                                   R"({"nickname":")" + std::string(70'000, 'x') + "\"}")});

/// Adds a message to the chat of a clan that has received one every 30 seconds for four weeks.
void AddMessageToLongChat(benchmark::State& state) {
  Database database({}, Durability::LosesLastMoments);
  database.RunScript("CREATE TABLE players(id INTEGER PRIMARY KEY, playfab_id TEXT, title_id TEXT)");
  Clans::EnsureTables(database);
  database.Run("INSERT INTO players VALUES(1,'','')");
  Clans(database).TryCreate({"clan", "Clan", {}}, 1, 1);
  ClanHistory history(database);
  std::int64_t now = 1'700'000'000;
  for (int i = 0; i < 80'000; ++i)
    database.Run("INSERT INTO clan_history(clan, said, body) VALUES('clan',?,?)", now += 30,
                 std::string(300, 'x'));
  for (auto _ : state) history.AddText("clan", "hello", now += 30);
}
BENCHMARK(AddMessageToLongChat)->Iterations(200)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace Viza
