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
  constexpr int kMinPipsForCrown = 10;
  if (side == Owner::Opponent) return;
  int highest = kMinPipsForCrown;
  for (const Ref<HandCard>& card : dices) highest = std::max(highest, card->PipCountOnBoard());
  // In a tie, several cards wear the crown.
  for (const Ref<HandCard>& card : dices) card->SetCrownVisible(card->PipCountOnBoard() == highest);
}

}  // namespace Viza
