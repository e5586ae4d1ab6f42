#pragma once
#include <functional>
#include <vector>

#include "engine/component_type.h"
#include "engine/draw/label.h"
#include "lobby/deck/tower_order.h"

namespace Viza {

class CollectionViza;
class LockedViza;

/// Shows all towers that can be collected: first the player's own in the chosen order, then the others.
class TowerCollection : public Component {
 public:
  std::function<void(VizaType)> OnTowerSelected;

  void Refresh();
  /// Only updates which towers are marked as part of the deck.
  void RefreshDeckMarks();
  void OnSelectOrderButton();
  /// Starts or stops the animations of the cards' gauges. They only run while the page is visible.
  void SetGaugesAnimated(bool playing);
  void Preview();

 private:
  void ShowOwnedTowers();
  void ShowLockedTowers();

  TemplateName cardTemplate{"cards/TowerCard"}, lockedCardTemplate{"cards/LockedCard"};
  Ref<SceneObject> unlockedGroup, lockedGroup, lockedTitle;
  Ref<Label> orderText, criticalText;
  TowerOrder m_order = TowerOrder::HighestGrade;
  std::vector<Ref<CollectionViza>> dices;
  std::vector<Ref<LockedViza>> lockedDices;
  bool m_areGaugesAnimated = false;
  COMPONENT(TowerCollection, Component, cardTemplate, lockedCardTemplate, unlockedGroup, lockedGroup,
            lockedTitle, orderText, criticalText, OnSelectOrderButton, Preview)
};

/// Publishes, for the badges, which towers of the selected deck can be upgraded now.
void PublishUpgradeableTowers();

}  // namespace Viza
