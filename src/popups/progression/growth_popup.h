#pragma once
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "player/changes/player_data_manager.h"

namespace Viza {

class GrowthCard;
class InfoItem;

/// Suggests a new tower or an upgrade for the deck, and applies it if the player agrees.
class GrowthPopup : public Popup {
 public:
  void SetPopup(const GrowthSuggestion& suggestion);

  void OnUsePressed();
  void OnUpgradePressed();
  void OnCloseButtonPressed() { Close(); }
  void OnCreated() override;
  void Preview();
  void PreviewReplace();

 private:
  void Refresh();
  void ShowDecks();
  void ShowGains();

  Ref<Label> title, desc, addedLevelsText, upgradeCostCoinLabel;
  Ref<SceneObject> useButton, upgradeButton, arrow, affectObject;
  std::vector<Ref<GrowthCard>> beforeTowers, afterTowers;
  // Rows for the properties that the upgrade improves, and for the critical damage. Unused rows are hidden.
  std::vector<Ref<InfoItem>> affectItems;

  GrowthSuggestion m_suggestion;
  int m_cost = 0;  // the displayed price
  COMPONENT(GrowthPopup, Popup, title, desc, addedLevelsText, upgradeCostCoinLabel, useButton, upgradeButton,
            arrow, affectObject, beforeTowers, afterTowers, affectItems, OnUsePressed, OnUpgradePressed,
            OnCloseButtonPressed, Preview, PreviewReplace)
};

}  // namespace Viza
