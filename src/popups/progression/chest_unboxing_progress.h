#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "rules/rewards/chest_types.h"

namespace Viza {

/// The icon of one chest in the progress row.
class ChestUnboxingProgressChest : public Component {
 public:
  void SetChest(ChestType type);
  void SetState(bool isFocused, bool isOpened);

 private:
  Ref<Image> main, lid, lidOpen;
  COMPONENT(ChestUnboxingProgressChest, Component, main, lid, lidOpen)
};

/// A row of icons for the chests that the player opens one after the other. It is hidden for a single chest.
class ChestUnboxingProgress : public Component {
 public:
  void BindChests(const std::vector<ChestType>& chests);
  /// Highlights this chest, and shows it and the earlier ones as open.
  void SetCurrentChest(std::size_t current);
  void SetResult();

 private:
  std::vector<Ref<ChestUnboxingProgressChest>> progressChests;
  COMPONENT(ChestUnboxingProgress, Component, progressChests)
};

}  // namespace Viza
