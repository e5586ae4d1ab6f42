#include <algorithm>

#include "records/functions/shop.h"
#include "rules/rewards/reward_type.h"
#include "rules/title_data.h"
#include "services/functions/grants.h"

namespace Viza::Functions {
namespace {

GrantedReward Handle(FunctionCall& call, const BuyCoins& request) {
  const std::vector<Misc_CoinShopCoins>& packs = TitleData::instance().garage().misc.coinShopCoins;
  const auto pack = std::ranges::find(packs, request.diamonds, &Misc_CoinShopCoins::diamond);
  if (pack == packs.end()) throw Refused("no such pack");
  Pay(call, PriceType::Diamond, pack->diamond);
  return {Grant(call, {.type = RewardType::Coin, .amount = pack->coin})};
}
REGISTER_SERVER_FUNCTION(BuyCoins)

}  // namespace
}  // namespace Viza::Functions
