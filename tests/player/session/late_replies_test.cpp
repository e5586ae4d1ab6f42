#include "fixtures/in_the_lobby.h"
#include "lobby/scene/main_scene.h"
#include "online/accounts/account_client.h"
#include "player/backend/clan_component.h"
#include "player/backend/shop_component.h"
#include "player/session/online_manager.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"

namespace Viza {
namespace {

enum class Purchase { BeforeAccountIsRead, AfterAccountIsRead, ReplyLost };
DESCRIBE_ENUM(Purchase, BeforeAccountIsRead, AfterAccountIsRead, ReplyLost)

/// A player buys coins, but restarts the session because there is no reply. The call ends in the next
/// session, which must then show the same balances as the server.
class LateReplies : public InTheLobby, public ::testing::WithParamInterface<Purchase> {};

TEST_P(LateReplies, AreAppliedOnceInTheNextSession) {
  Grant(RewardType::Diamond, 5'000);
  std::function<void()> answer;
  AccountClient::Instance().SetTransport([&](ServiceRequest request, std::function<void(ServiceReply)> done) {
    if (request.body.find("\"buyCoins\"") == std::string::npos)
      return services.QueueRequest(std::move(request), std::move(done));
    if (GetParam() == Purchase::BeforeAccountIsRead)
      return services.QueueRequest(std::move(request), [&answer, done](const ServiceReply& reply) {
        answer = [done, reply] { done(reply); };
      });
    answer = [=, this] {
      services.QueueRequest(request, [done](const ServiceReply& reply) {
        done(GetParam() == Purchase::ReplyLost ? ServiceReply() : reply);
      });
    };
  });
  const int price = TitleData::instance().garage().misc.coinShopCoins.back().diamond;
  ShopComponent::BuyCoins(price, {}, [](const auto&) { ADD_FAILURE(); }, [] { ADD_FAILURE(); });
  Wait(1);
  OnlineManager::instance->LoadResetScene("the player doesn't wait any longer");
  Wait(5);
  const int coins = player.Coins();
  answer();
  Wait(2);
  const std::pair shown(player.Coins(), player.Diamonds());
  EXPECT_EQ(shown.first > coins, GetParam() != Purchase::BeforeAccountIsRead);
  ReloadAccount();
  EXPECT_EQ(shown, std::pair(player.Coins(), player.Diamonds()));
}

/// The server creates a clan for a call of the previous session, after the new session has already requested
/// the player's clan. The new session must still notice the clan.
TEST_F(InTheLobby, NoticesAClanCreatedInTheLastSession) {
  Grant(RewardType::Coin, 50'000);
  std::function<void()> found;
  AccountClient::Instance().SetTransport([&](ServiceRequest request, std::function<void(ServiceReply)> done) {
    if (request.body.find("\"createClan\"") == std::string::npos)
      return services.QueueRequest(std::move(request), std::move(done));
    found = [=, this] { services.QueueRequest(request, done); };
  });
  CreateClanArgs args;
  args.name = "Night Watch";
  MainScene::Instance()->StartRoutine(
      ClanComponent::Create(args, [] { ADD_FAILURE(); }, [](const CloudScriptError&) { ADD_FAILURE(); }));
  Wait(1);
  OnlineManager::instance->LoadResetScene("the player doesn't wait any longer");
  Wait(5);
  EXPECT_FALSE(ClanComponent::Joined());
  found();
  Wait(2);
  EXPECT_TRUE(ClanComponent::Joined());
}

INSTANTIATE_TEST_SUITE_P(, LateReplies,
                         ::testing::Values(Purchase::BeforeAccountIsRead, Purchase::AfterAccountIsRead,
                                           Purchase::ReplyLost),
                         [](const auto& test) { return std::string(NameOf(test.param)); });

}  // namespace
}  // namespace Viza
