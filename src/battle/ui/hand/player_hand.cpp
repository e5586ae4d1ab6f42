#include "battle/ui/hand/player_hand.h"

#include <algorithm>

#include "battle/ui/hand/hand_card.h"
#include "battle/ui/hand/purse.h"
#include "battle/ui/hand/summon_button.h"

namespace Viza {

REGISTER_COMPONENT(PlayerHand);

void PlayerHand::OnCreated() {
  for (std::size_t slot = 0; slot < dices.size(); ++slot) dices[slot]->SetSlot(side, static_cast<int>(slot));
}

void PlayerHand::OnFrame() {
  constexpr int kMinDiceForCrown = 10;
  if (side == Owner::Opponent) return;
  int highest = kMinDiceForCrown;
  for (const Ref<HandCard>& card : dices) highest = std::max(highest, card->FieldCount());
  // In a tie, several cards wear the crown.
  for (const Ref<HandCard>& card : dices) card->ShowMVP(card->FieldCount() == highest);
}

}  // namespace Viza
