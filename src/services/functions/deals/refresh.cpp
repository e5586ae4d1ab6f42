#include "services/functions/deals/refresh.h"

#include "rules/title_data.h"

namespace Viza {

int ConsumeRefresh(int& refreshCount) {
  const std::vector<int>& prices = TitleData::instance().garage().misc.coinForRefreshDailyDeal;
  const auto place = static_cast<std::size_t>(refreshCount);
  if (place >= prices.size()) throw Refused("no refreshes left today");
  ++refreshCount;
  return prices[place];
}

}  // namespace Viza
