#include "fixtures/apply_login.h"
#include "online/accounts/account_client.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "services/functions/server_functions_fixture.h"

namespace Viza {
namespace {

/// Tests the deals with the game's own client instead of direct calls of the server functions.
class DealsClient : public ServerFunctionsFixture {
 protected:
  DealsClient() {
    SetMaxTrophies(0);
    AccountClient::Instance().SetTransport([this](const ServiceRequest& request, const auto& done) {
      if (request.path.ends_with("ExecuteCloudScript"))
        requestedFunctions.push_back(ReadJson<ExecuteCloudScript>(request.body)->FunctionName);
      done(services.Handle(request, now));
    });
  }

  std::vector<std::string> requestedFunctions;
};

TEST_F(DealsClient, DoesNotRequestDealsAgain) {
  AccountClient::Instance().Send(
      LoginWithCustomID{.CustomId = "one", .InfoRequestParameters = AuthManager::InfoRequestParams},
      [](const LoginResult& login) {
        ApplyLogin(login);
        PlayerData::Create();
      });
  RunFrames(3);
  const PlayerData& player = PlayerData::instance();
  ASSERT_TRUE(player.dailyDeal && player.freeDiamondDeal && player.hotDeal && player.legend_deal &&
              player.specialDeal);
  EXPECT_EQ(player.dailyDeal->deals.size(), 6U);

  requestedFunctions.clear();
  AuthManager::instance().RefreshPlayerData();
  RunFrames(3);
  EXPECT_EQ(requestedFunctions, std::vector<std::string>()) << "the client must not request the deals again";
}

}  // namespace
}  // namespace Viza
