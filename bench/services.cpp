#include <benchmark/benchmark.h>

#include <algorithm>
#include <filesystem>

#include "engine/device/encoding.h"
#include "services/services.h"

namespace Viza {
namespace {

LoginResult SignIn(Services& services, const std::string& device) {
  const ServiceReply reply =
      services.Handle({"/account/LoginWithCustomID", "",
                       WriteJson(LoginWithCustomID{.CustomId = device, .CreateAccount = true})},
                      1);
  return FromJson<LoginResult>(ReadJson<AccountReply>(reply.body)->data).value();
}

/// Returns a request that stores a push token. The token is new each time, so that each request writes to the
/// database.
ServiceRequest MakePushTokenRequest(const std::string& ticket) {
  static std::int64_t s_number = 0;
  std::string inner =
      ToBase64(R"({"PushToken":"token )" + std::to_string(++s_number) + R"(","Language":2,"actionId":1})");
  std::reverse(inner.begin(), inner.end());
  return {"/account/ExecuteCloudScript", ticket,
          R"({"FunctionName":"updatePushToken","FunctionParameter":{"param":")" + ToBase64(inner) + "\"}}"};
}

/// Measures calls of a server function. The argument is the number of players who call it at the same time.
/// As in the real server, a reply waits until the data is on disk. So a single call mostly measures the disk.
void SimultaneousFunctionCalls(benchmark::State& state) {
  const auto folder = std::filesystem::temp_directory_path() / "tower-quorin-bench";
  std::filesystem::remove_all(folder);
  {
    Services services(
        {.dataFolder = folder, .durability = Durability::LosesNothing, .logSink = [](auto, auto) {}});
    std::vector<std::string> tickets;
    for (int i = 0; i < state.range(0); ++i)
      tickets.push_back(SignIn(services, std::to_string(i)).SessionTicket);
    for (auto _ : state) {
      std::vector<ServiceRequest> round;
      for (const std::string& ticket : tickets) round.push_back(MakePushTokenRequest(ticket));
      auto asked = round.begin();
      const auto next = [&] { return asked == round.end() ? nullptr : &*asked++; };
      for (const ServiceReply& reply : services.HandleBatch(next, 2))
        if (reply.body.find(R"("success":true)") == std::string::npos)
          state.SkipWithError(reply.body.c_str());
    }
    state.SetItemsProcessed(state.iterations() * state.range(0));
  }
  std::filesystem::remove_all(folder);
}
BENCHMARK(SimultaneousFunctionCalls)->Arg(1)->Arg(50)->UseRealTime();

/// Measures the requests of two players who look for an opponent and are sent to the same room.
void MatchOfTwoWaitingPlayers(benchmark::State& state) {
  Services services({.logSink = [](auto, auto) {}});
  UsageLimits& limits = services.GetUsageLimits();
  limits.requests = limits.missedMatches = RateLimiter({1, 0}, {1, 0});  // turns these rate limits off
  const LoginResult players[] = {SignIn(services, "a"), SignIn(services, "b")};
  const auto findRoom = [&](const LoginResult& player) {
    const RoomNameInfoGlobal::GlobalRequestParam parameters{
        .uid = player.PlayFabId, .mode = "Battle", .regions = {"kr"}, .appVersion = "1.0.0"};
    const ServiceReply reply = services.Handle(
        {"/rooms/getroomnameglobal", player.SessionTicket, PercentEncode(WriteJson(parameters))}, 2);
    return ReadJson<RoomNameInfo>(reply.body)->data;
  };
  for (auto _ : state) {
    const RoomNameInfo::Data first = findRoom(players[0]), second = findRoom(players[1]);
    if (first.roomName.empty() || first.roomName != second.roomName || second.master)
      state.SkipWithError("they did not meet");
  }
}
BENCHMARK(MatchOfTwoWaitingPlayers);

}  // namespace
}  // namespace Viza
