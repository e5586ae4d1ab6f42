#include "battle/ui/results/reward_set.h"

#include <utility>

#include "core/sound/play_sound.h"
#include "engine/format.h"
#include "engine/motion/tween.h"

namespace Viza {

REGISTER_COMPONENT(RewardSet);

void RewardSet::Setup(int coins, int trophies, int diamonds) {
  const auto show = [](const Ref<SceneObject>& group, const Ref<Label>& count, int amount) {
    group->SetActive(amount > 0);
    count->text = Format("+{0}", amount);
  };
  m_coins = coins;
  show(coin, coinCount, coins);
  show(trophy, trophyCount, trophies);
  show(diamond, diamondCount, diamonds);
}

void RewardSet::AnimateCoins(int coins) {
  PlaySound("UIPoint1");
  TweenValue(*coin, static_cast<float>(std::exchange(m_coins, coins)), static_cast<float>(coins),
             [this](float shown) { coinCount->text = Format("+{0}", static_cast<int>(shown)); },
             {.seconds = 0.7f, .ease = Ease::QuadOut, .onEnd = [this] { coinAnimator->SetTrigger("Bump"); }});
}

void RewardSet::SetColor(bool hasCoinBonus, bool hasTrophyBonus) {
  constexpr Colour kBonusColour = Colour::FromBytes(0xFF, 0x5B, 0x37);
  if (hasCoinBonus) coinCount->colour = kBonusColour;
  if (hasTrophyBonus) trophyCount->colour = kBonusColour;
}

}  // namespace Viza
