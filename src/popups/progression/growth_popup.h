#pragma once
#include <vector>

#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "player/changes/player_data_manager.h"

namespace Viza {

class GrowthCard;
class InfoItem;

/// Suggests how the deck could be stronger, by a new tower or by upgrades, and does it at a press.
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

  Ref<Label> title, desc, arrowAddLevel, upgradeCostCoinLabel;
  Ref<SceneObject> useButton, upgradeButton, arrow, affectObject;
  std::vector<Ref<GrowthCard>> beforeTowers, afterTowers;
  std::vector<Ref<InfoItem>> affectItems;  // the tower's own five, and the critical damage of all

  GrowthSuggestion m_suggestion;
  int m_cost = 0;  // as shown
  COMPONENT(GrowthPopup, Popup, title, desc, arrowAddLevel, upgradeCostCoinLabel, useButton, upgradeButton,
            arrow, affectObject, beforeTowers, afterTowers, affectItems, OnUsePressed, OnUpgradePressed,
            OnCloseButtonPressed, Preview, PreviewReplace)
};

}  // namespace Viza
