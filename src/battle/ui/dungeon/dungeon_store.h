#pragma once
#include <vector>

#include "battle/ui/battle_widget.h"
#include "engine/motion/animator.h"

namespace Viza {

class DungeonStoreItem;

/// In each wave of a dungeon the player chooses one of three upgrades.
class DungeonStore : public SideWidget {
 public:
  void OnFixedStep() override;  // the offers are drawn within a step, for the battle's draws have an order
  void OnBuy(int item);
  void Preview();

 private:
  void SetItems(const Player& player);

  std::vector<Ref<DungeonStoreItem>> storeItems;
  Ref<Animator> animator;
  int storeOpenedWave = 0;
  COMPONENT(DungeonStore, SideWidget, storeItems, animator, OnBuy, Preview)
};

}  // namespace Viza
