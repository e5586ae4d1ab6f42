#include <benchmark/benchmark.h>

#include <algorithm>
#include <filesystem>

#include "services/secrets.h"
#include "services/services.h"

namespace Viza {
namespace {

/// Server functions, each in a transaction of its own, kept on disk as the program keeps them.
void ServerFunction(benchmark::State& state) {
  const auto folder = std::filesystem::temp_directory_path() / "tower-quorin-bench";
  std::filesystem::remove_all(folder);
  {
    Services services({.dataFolder = folder, .durability = Durability::LosesNothing});
    const auto login =
        services.Handle({"/account/LoginWithCustomID", "", R"({"CustomId":"a","CreateAccount":true})"}, 1);
    const auto ticket = FromJson<LoginResult>(ReadJson<AccountReply>(login.body)->data)->SessionTicket;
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

}  // namespace
}  // namespace Viza
