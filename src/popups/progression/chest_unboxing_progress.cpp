/*
 * Controls a row of chest icons. BindChests comes first because it picks the pictures, while
 * SetCurrentChest and SetResult change only the colour and the lid. All three work on the fixed
 * set of icons in progressChests.
 */
#include "popups/progression/chest_unboxing_progress.h"

#include "rules/rewards/chest_type_helper.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(ChestUnboxingProgressChest);
REGISTER_COMPONENT(ChestUnboxingProgress);

void ChestUnboxingProgressChest::SetChest(ChestType type) {
  const ChestBoxType box = ChestTypeHelper::GetChestBoxType(type);
  main->sprite = UIPools::GetImageSprite(box, "_main");
  lid->sprite = UIPools::GetImageSprite(box, "_lid");
  lidOpen->sprite = UIPools::GetImageSprite(box, "_lid_open");
}

void ChestUnboxingProgressChest::SetState(bool isFocused, bool isOpened) {
  constexpr Colour kInactiveColour{0.6f, 0.6f, 0.6f, 1};
  for (const Ref<Image>& part : {main, lid, lidOpen}) part->colour = isFocused ? kWhite : kInactiveColour;
  lid->Object().SetActive(!isOpened);
  lidOpen->Object().SetActive(isOpened);
}

// Icons without a chest are hidden, and chests beyond the last icon get none.
void ChestUnboxingProgress::BindChests(const std::vector<ChestType>& chests) {
  Object().SetActive(chests.size() > 1);
  for (std::size_t i = 0; i < progressChests.size(); ++i) {
    progressChests[i]->Object().SetActive(i < chests.size());
    if (i < chests.size()) progressChests[i]->SetChest(chests[i]);
  }
}

void ChestUnboxingProgress::SetCurrentChest(std::size_t current) {
  if (current >= progressChests.size()) return;  // there may be more chests than icons
  // With current = 1 and three icons, icon 0 is open but grey, icon 1 is open and bright, and icon
  // 2 is closed and grey.
  for (std::size_t i = 0; i < progressChests.size(); ++i)
    progressChests[i]->SetState(i == current, i <= current);
}

void ChestUnboxingProgress::SetResult() {
  for (const auto& chest : progressChests) chest->SetState(true, true);
}

}  // namespace Viza
