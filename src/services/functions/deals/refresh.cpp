#include "services/functions/deals/refresh.h"

#include "rules/title_data.h"

namespace Viza {

int ConsumeRefreshAndGetPrice(int& refreshCount) {
  const std::vector<int>& prices = TitleData::instance().garage().misc.coinForRefreshDailyDeal;
  const auto index = static_cast<std::size_t>(refreshCount);
  if (index >= prices.size()) throw Refused("no refreshes left today");
  ++refreshCount;
  return prices[index];
}

}  // namespace Viza
