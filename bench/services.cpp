#include <benchmark/benchmark.h>

#include <algorithm>
#include <filesystem>

#include "engine/device/encoding.h"
#include "services/secrets.h"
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

/// Server functions, each in a transaction of its own, kept on disk as the program keeps them.
void ServerFunction(benchmark::State& state) {
  const auto folder = std::filesystem::temp_directory_path() / "tower-quorin-bench";
  std::filesystem::remove_all(folder);
  {
    Services services({.dataFolder = folder, .durability = Durability::LosesNothing});
    const std::string ticket = SignIn(services, "a").SessionTicket;
    std::int64_t number = 0;
    for (auto _ : state) {  // always another value: what stays the same is not written to the disk
      std::string inner =
          ToBase64(R"({"PushToken":"token )" + std::to_string(++number) + R"(","Language":2,"actionId":1})");
      std::reverse(inner.begin(), inner.end());
      const ServiceReply reply = services.Handle(
          {"/account/ExecuteCloudScript", ticket,
           R"({"FunctionName":"updatePushToken","FunctionParameter":{"param":")" + ToBase64(inner) + "\"}}"},
          2);
      if (reply.body.find(R"("success":true)") == std::string::npos) state.SkipWithError(reply.body.c_str());
    }
    state.SetItemsProcessed(state.iterations());
  }
  std::filesystem::remove_all(folder);
}
BENCHMARK(ServerFunction)->UseRealTime();

/// Two players look for an opponent and are sent to the same room.
void MatchOfTwoWaitingPlayers(benchmark::State& state) {
  Services services({});
  const LoginResult players[] = {SignIn(services, "a"), SignIn(services, "b")};
  const auto findRoom = [&](const LoginResult& player) {
    const RoomNameInfoGlobal::GlobalRequestParam wish{
        .uid = player.PlayFabId, .mode = "Battle", .regions = {"kr"}, .appVersion = "1.0.0"};
    const ServiceReply reply = services.Handle(
        {"/rooms/getroomnameglobal", player.SessionTicket, PercentEncode(WriteJson(wish))}, 2);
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
