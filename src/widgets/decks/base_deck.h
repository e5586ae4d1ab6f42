#pragma once
#include "engine/component_type.h"
#include "rules/towers/tower_records.h"

namespace Viza {

class TabGroup;

/// Shows the player's selected deck and keeps it up to date. If it has a tab for each deck, the player can
/// select a deck here.
class BaseDeck : public Component {
 public:
  void OnFrame() override;
  void Preview();

 protected:
  virtual void ShowDeck(const Deck& deck) = 0;

 private:
  void OnSelectDeckIndexChanged(int index);

  Ref<TabGroup> tabGroup;  // null if the deck has no tabs
  bool m_isBound = false;
  COMPONENT(BaseDeck, Component, tabGroup, Preview)
};

}  // namespace Viza
