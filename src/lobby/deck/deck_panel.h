#pragma once
#include <vector>

#include "lobby/frame/base_panel.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class CollectionKingTower;
class CollectionViza;
class DraggableViza;
class EmoticonTab;
class LobbyDeck;
class TabGroup;
class TowerCollection;

/// The page on which decks are built. A tower of the collection is looked at, and used from there; then the
/// page waits for the slot that it shall take, by a tap or by dragging it there.
class DeckPanel : public BasePanel {
 public:
  DeckPanel() : BasePanel(PageType::Deck) {}

  bool IsUseViza() const { return useVizaObject->OwnActive(); }
  /// Begins to place a tower in the deck.
  void OnClickUseViza(VizaType type);
  /// While one is placed, it takes this slot.
  void OnClickReplaceViza(int slot);
  /// The player comes back to where he had chosen the tower.
  void OnClickCancelUse();
  void OnClickInfoViza(VizaType type);
  void OnClickKingTower(KingTowerType type);

  /// What others lead to stands on the towers' tab.
  ScrollTargetContent* ScrollTo(std::string_view key, bool immediately) override;
  void OnCreated() override;
  void OnStarted() override;
  void OnPlayerDataChanged() override;
  void OnSelectDeckIndexChanged(int index) override;
  bool CancelWhatIsOpen() override;
  void OnPanelChanged(bool isCurrent) override;
  void OnPanelVisible(bool isVisible) override;
  void Preview();
  void PreviewKings();
  void PreviewEmoticons();
  void PreviewPlacing();

 private:
  void StopPlacing();
  void StopChoosing();
  void ShowPlayer();
  void FollowDeck();
  void ShowKings();
  void OnDeckVizaSelected(CollectionViza& card);
  void FocusSlotAt(Vec2 place);
  CollectionViza* SlotAt(Vec2 place) const;

  Ref<TabGroup> categoryTabGroup;
  std::vector<Ref<LobbyDeck>> lobbyDecks;  // the towers' tab and the kings' have one each
  Ref<TowerCollection> collection;         // hidden while a tower is placed in the deck
  Ref<SceneObject> useVizaObject;          // shown in its place
  Ref<DraggableViza> useViza;
  std::vector<Ref<CollectionKingTower>> kingTowers;
  Ref<EmoticonTab> emoticonTab;
  float m_scrolled = 0;  // when a tower was chosen
  COMPONENT(DeckPanel, BasePanel, categoryTabGroup, lobbyDecks, collection, useVizaObject, useViza,
            kingTowers, emoticonTab, OnClickCancelUse, Preview, PreviewKings, PreviewEmoticons,
            PreviewPlacing)
};

}  // namespace Viza
