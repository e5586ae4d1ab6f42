#pragma once
#include <vector>

#include "battle/ui/battle_widget.h"
#include "engine/motion/animator.h"

namespace Viza {

class DungeonStoreItem;

/// Offers three items in each wave of a dungeon. The player can buy one of them.
class DungeonStore : public PlayerWidget {
 public:
  // Chooses the offers in a fixed step, because the order of the battle's random numbers matters.
  void OnFixedStep() override;
  void OnBuy(int item);
  void Preview();

 private:
  /// Chooses three random offers and shows them.
  void SetItems(const Player& player);

  std::vector<Ref<DungeonStoreItem>> storeItems;
  Ref<Animator> animator;
  int storeOpenedWave = 0;
  COMPONENT(DungeonStore, PlayerWidget, storeItems, animator, OnBuy, Preview)
};

}  // namespace Viza
