#pragma once
#include <vector>

#include "lobby/scene/base_panel.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class CollectionKingTower;
class CollectionViza;
class DraggableViza;
class EmoticonTab;
class LobbyDeck;
class TabGroup;
class TowerCollection;

/// The page on which the player builds decks. A tap on a tower of the collection opens its information, where
/// the player can choose to use it. They then tap the slot for it, or drag it there.
class DeckPanel : public BasePanel {
 public:
  DeckPanel() : BasePanel(PageType::Deck) {}

  bool IsUseViza() const { return useVizaObject->IsSelfActive(); }
  /// Starts to place a tower in the deck.
  void OnClickUseViza(VizaType type);
  /// Puts the tower that is being placed into this slot.
  void OnClickReplaceViza(int slot);
  /// Stops placing the tower, and scrolls back to where the player had chosen it.
  void OnClickCancelUse();
  void OnClickInfoViza(VizaType type);
  void OnClickKingTower(KingTowerType type);

  /// Also selects the towers' tab, which contains the page's scroll view.
  ScrollTargetContent* ScrollTo(std::string_view key, bool immediately) override;
  void OnCreated() override;
  void OnStarted() override;
  void OnPlayerDataChanged() override;
  void OnSelectDeckIndexChanged(int index) override;
  bool TryCloseMenuOrCancel() override;
  void OnPanelChanged(bool isCurrent) override;
  void OnPanelVisible(bool isVisible) override;
  void Preview();
  void PreviewKings();
  void PreviewEmoticons();
  void PreviewPlacing();

 private:
  void StopPlacingTower();
  void StopPlacing();
  void RefreshContents();
  void OnDeckChanged();
  void ShowKings();
  void OnDeckVizaSelected(CollectionViza& card);
  void FocusSlotAt(Vec2 position);
  CollectionViza* FindNearestSlot(Vec2 position) const;

  Ref<TabGroup> categoryTabGroup;
  std::vector<Ref<LobbyDeck>> lobbyDecks;  // one on the towers' tab, one on the kings' tab
  Ref<TowerCollection> towerCollection;    // hidden while the player chooses a slot for a tower
  Ref<SceneObject> useVizaObject;          // shown instead of the collection
  Ref<DraggableViza> useViza;
  std::vector<Ref<CollectionKingTower>> kingTowers;
  Ref<EmoticonTab> emoticonTab;
  float m_scrollPositionBeforePlacing = 0;  // the scroll position when a tower was chosen
  COMPONENT(DeckPanel, BasePanel, categoryTabGroup, lobbyDecks, towerCollection, useVizaObject, useViza,
            kingTowers, emoticonTab, OnClickCancelUse, Preview, PreviewKings, PreviewEmoticons,
            PreviewPlacing)
};

}  // namespace Viza
