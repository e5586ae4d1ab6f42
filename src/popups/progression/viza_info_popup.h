#pragma once
#include <functional>

#include "core/popups/popup.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "rules/towers/tower_types.h"
#include "rules/towers/viza_type.h"

namespace Viza {

class DeckViza;
class InfoItem;
class NormalTowerBase;
class SkillRow;

/// Shows a tower's properties, its skills, and the improvements of the next level. The player can upgrade the
/// tower or put it into the deck.
class VizaInfoPopup : public Popup {
 public:
  /// With `buttonless`, the player can't change anything. `onUse` is called when the player presses the
  /// button to use the tower. If it is empty, there is no such button.
  void SetPopup(VizaType type, bool buttonless = false, std::function<void()> onUse = {});

  void UpgradeTower() { Upgrade(1, m_cost); }
  /// Upgrades by as many levels as cards and coins allow.
  void UpgradeQuickTower() { Upgrade(currentQuickAddLevel, m_quickCost); }
  void OnUsePressed();
  void OnSkillsPressed();
  void OnCloseButtonPressed() { Close(); }
  void OnCreated() override;
  void Preview();
  void PreviewNotOwned() { SetPopup(VizaType::Lucky); }
  void PreviewTooFewCoins();
  void PreviewMaxLevel();

 private:
  void Refresh();
  void ShowNumbers(const NormalTowerBase& tower, bool canGrow);
  void ShowSkills(const NormalTowerBase& tower);
  void ShowButtons();
  void Upgrade(int addLevel, int coins);

  Ref<DeckViza> collectionViza;
  Ref<Image> glow;
  Ref<Label> nameText, rarityText, familyText, descriptionText;
  // The tower's attack target, up to five of its values, and the player's critical damage
  std::vector<Ref<InfoItem>> infoItems;
  std::vector<Ref<SkillRow>> skillItems;
  Ref<SceneObject> classHead, buttonsObject, upgradeObject, quickUpgradeObject;
  Ref<Button> useButton, upgradeButton;
  Ref<Label> upgradeCostText, quickUpgradeText, quickUpgradeCostText;

  VizaType currentTowerType{};
  bool m_hidesButtons = false;
  int currentQuickAddLevel = 0;
  int m_cost = 0, m_quickCost = 0;  // prices on the two upgrade buttons, in coins
  std::function<void()> onUseClick;
  COMPONENT(VizaInfoPopup, Popup, collectionViza, glow, nameText, rarityText, familyText, descriptionText,
            infoItems, skillItems, classHead, buttonsObject, upgradeObject, quickUpgradeObject, useButton,
            upgradeButton, upgradeCostText, quickUpgradeText, quickUpgradeCostText, UpgradeTower,
            UpgradeQuickTower, OnUsePressed, OnSkillsPressed, OnCloseButtonPressed, Preview, PreviewNotOwned,
            PreviewTooFewCoins, PreviewMaxLevel)
};

}  // namespace Viza
