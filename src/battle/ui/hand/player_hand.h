#pragma once
#include <vector>

#include "battle/ui/battle_widget.h"

namespace Viza {

class HandCard;
class Purse;
class SummonButton;

/// The five tower kinds in a player's hand. In the player's own hand, a crown marks the kind with the most
/// pips on the board. It needs at least ten pips.
class PlayerHand : public PlayerWidget {
 public:
  void OnCreated() override;
  void OnFrame() override;

  // `purse` is animated if the player can't pay for a summon or power-up, and `summonButton` if they try a
  // power-up before their first summon. Null in the opponent's hand.
  Ref<Purse> purse;
  Ref<SummonButton> summonButton;

 private:
  std::vector<Ref<HandCard>> dices;
  COMPONENT(PlayerHand, PlayerWidget, purse, summonButton, dices)
};

}  // namespace Viza
