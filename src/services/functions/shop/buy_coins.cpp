#include <algorithm>

#include "rules/title_data.h"
#include "services/functions/grants.h"

namespace Viza {
namespace {

struct Parameters {
  int diamonds = 0;  // selects the pack
};
BOOST_DESCRIBE_STRUCT(Parameters, (), (diamonds))

JsonObject BuyCoins(FunctionCall& call, const Parameters& parameters) {
  const std::vector<Misc_CoinShopCoins>& packs = TitleData::instance().garage().misc.coinShopCoins;
  const auto pack = std::ranges::find(packs, parameters.diamonds, &Misc_CoinShopCoins::diamond);
  if (pack == packs.end()) throw Refused("no such pack");
  Pay(call, PriceType::Diamond, pack->diamond);
  return RewardMembers(Grant(call, {.type = RewardType::Coin, .amount = pack->coin}));
}
SERVER_FUNCTION(buyCoins, BuyCoins)

}  // namespace
}  // namespace Viza
