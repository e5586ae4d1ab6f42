#pragma once
#include <vector>

#include "battle/ui/battle_widget.h"

namespace Viza {

class HandCard;
class Purse;
class SummonButton;

/// The five tower kinds that a player has brought. The one with the most pips on the field wears a crown.
class PlayerHand : public SideWidget {
 public:
  void OnCreated() override;
  void OnFrame() override;

  // Whoever refuses a press shows there what is missing. The opponent's hand has neither.
  Ref<Purse> purse;
  Ref<SummonButton> summonButton;

 private:
  std::vector<Ref<HandCard>> dices;
  COMPONENT(PlayerHand, SideWidget, purse, summonButton, dices)
};

}  // namespace Viza
