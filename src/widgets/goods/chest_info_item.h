#pragma once
#include <functional>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// The towers or kings of one rarity in a chest.
struct ChestContent {
  Rarity rarity{};
  bool isKing = false;
  int amount = 0;
  float chance = 100;  // in percent
  // Shows the possible towers or kings. If empty, the row has no button for this.
  std::function<void()> onInfo{};
  // Differences from a compared chest. The row highlights them.
  bool isAdded = false, isAmountChanged = false, isChanceChanged = false;
};

/// A row of a chest's contents.
class ChestInfoItem : public Component {
 public:
  void SetItem(ChestContent content);
  void OnInfoPressed() {
    if (m_onInfo) m_onInfo();
  }
  const SceneObject& InfoButton() const { return *guaranteedButton; }
  void Preview();

 private:
  Ref<Label> labelText, amountText, chanceText;
  Ref<SceneObject> guaranteedButton, upgradeBg;
  Ref<Image> icon, sign;  // the rarity's frame, and the symbol in it
  std::function<void()> m_onInfo;
  COMPONENT(ChestInfoItem, Component, labelText, amountText, chanceText, guaranteedButton, upgradeBg, icon,
            sign, OnInfoPressed, Preview)
};

}  // namespace Viza
