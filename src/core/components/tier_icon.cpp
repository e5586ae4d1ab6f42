#include "core/components/tier_icon.h"

namespace Viza {

REGISTER_COMPONENT(TierIcon);

void TierIcon::SetTier(int tier) { tierText->text = std::to_string(tier); }

void TierIcon::SetTierAnimated(int prevTier, int tier) {
  SetTier(prevTier);
  m_newTier = tier;
  animator->SetTrigger(prevTier < tier ? "up" : "down");
}

}  // namespace Viza
