#include "rules/rewards/garage.h"

#include <algorithm>

namespace Viza {

const AdvertisementProduct* Garage::GetProduct(int id) const {
  const auto found = std::ranges::find(adProducts, id, &AdvertisementProduct::Id);
  return found == adProducts.end() ? nullptr : &*found;
}

}  // namespace Viza
