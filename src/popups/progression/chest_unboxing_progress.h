#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "rules/rewards/chest_types.h"

namespace Viza {

/// A small chest in the row of those that are opened one after another.
class ChestUnboxingProgressChest : public Component {
 public:
  void SetChest(ChestType type);
  void SetState(bool isFocused, bool isOpened);

 private:
  Ref<Image> main, lid, lidOpen;
  COMPONENT(ChestUnboxingProgressChest, Component, main, lid, lidOpen)
};

/// Shows which chests are still to come. A single chest needs no row; those beyond its places are not shown.
class ChestUnboxingProgress : public Component {
 public:
  void BindChests(const std::vector<ChestType>& chests);
  /// Those before it are open.
  void SetCurrentChest(std::size_t current);
  void SetResult();

 private:
  std::vector<Ref<ChestUnboxingProgressChest>> progressChests;
  COMPONENT(ChestUnboxingProgress, Component, progressChests)
};

}  // namespace Viza
