#include "battle/ui/results/reward_set.h"

#include "engine/format.h"

namespace Viza {

REGISTER_COMPONENT(RewardSet);

void RewardSet::Setup(int coins, int trophies, int diamonds) {
  const auto show = [](const Ref<SceneObject>& group, const Ref<Label>& count, int amount) {
    group->SetActive(amount > 0);
    count->text = Format("+{0}", amount);
  };
  show(coin, coinCount, coins);
  show(trophy, trophyCount, trophies);
  show(diamond, diamondCount, diamonds);
}

void RewardSet::SetColor(bool hasCoinBonus, bool hasTrophyBonus) {
  constexpr Colour kRaised = Colour::Bytes(0xFF, 0x5B, 0x37);
  if (hasCoinBonus) coinCount->colour = kRaised;
  if (hasTrophyBonus) trophyCount->colour = kRaised;
}

}  // namespace Viza
