#pragma once
#include <functional>
#include <vector>

#include "engine/component_type.h"
#include "engine/draw/label.h"
#include "lobby/deck/deck_order.h"

namespace Viza {

class CollectionViza;
class LockedViza;

/// All towers that can be collected: first the player's own in an order of his choice, then those to come.
class TowerCollection : public Component {
 public:
  std::function<void(VizaType)> OnTowerSelected;

  void Refresh();
  /// What the deck holds has changed, not the collection.
  void RefreshMarks();
  void OnSelectOrderButton();
  /// Whether anybody sees the cards move.
  void SetPlaying(bool playing);
  void Preview();

 private:
  void ShowOwned();
  void ShowLocked();

  TemplateName card{"cards/TowerCard"}, lockedCard{"cards/LockedCard"};
  Ref<SceneObject> unlockedGroup, lockedGroup, lockedTitle;
  Ref<Label> orderText, criticalText;
  DeckOrder m_order = DeckOrder::HighestGrade;
  std::vector<Ref<CollectionViza>> dices;
  std::vector<Ref<LockedViza>> lockedDices;
  bool m_isPlaying = false;
  COMPONENT(TowerCollection, Component, card, lockedCard, unlockedGroup, lockedGroup, lockedTitle, orderText,
            criticalText, OnSelectOrderButton, Preview)
};

/// Tells by a badge which towers of the selected deck the player can upgrade now.
void PublishUpgradeableTowers();

}  // namespace Viza
