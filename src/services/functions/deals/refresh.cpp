#include "services/functions/deals/refresh.h"

#include "rules/title_data.h"
#include "services/functions/grants.h"

namespace Viza {

void PayForRefresh(FunctionCall& call, int& refreshCount) {
  const std::vector<int>& prices = TitleData::instance().garage().misc.coinForRefreshDailyDeal;
  const auto place = static_cast<std::size_t>(refreshCount);
  if (place >= prices.size()) throw Refused("no more new offers today");
  Pay(call, PriceType::Coin, prices[place]);
  ++refreshCount;
}

}  // namespace Viza
