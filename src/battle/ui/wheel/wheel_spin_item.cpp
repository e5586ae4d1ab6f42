#include "battle/ui/wheel/wheel_spin_item.h"

#include <set>

#include "core/images/picture_colours.h"
#include "engine/format.h"

namespace Viza {

REGISTER_COMPONENT(WheelSpinItem);

std::vector<WheelSpinItemType> GetWheelSpinItemTypes(const std::vector<float>& multiFactors) {
  const std::set<float> ranks(multiFactors.begin(), multiFactors.end());
  std::vector<WheelSpinItemType> types;
  for (const float factor : multiFactors) {
    const auto rank = std::distance(ranks.begin(), ranks.find(factor)) + 1;
    types.push_back(static_cast<WheelSpinItemType>(std::min<std::ptrdiff_t>(4, rank)));
  }
  return types;
}

void WheelSpinItem::Set(WheelSpinItemType type, float multiFactor) {
  back->colour = ColourOf(*ValueOf<Rarity>(NameOf(type)));
  label->text = Format("X{0}", multiFactor);
  label->fontSize = 44.0f + 8 * static_cast<float>(type);  // the rarer, the larger
  SetHighlight(false);
}

void WheelSpinItem::SetHighlight(bool isOn) {
  highlight->SetActive(isOn);
  if (isOn) animator->SetTrigger("Bump");
}

}  // namespace Viza
