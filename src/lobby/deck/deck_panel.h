#pragma once
#include "lobby/frame/base_panel.h"

namespace Viza {

/// The page on which decks are built.
class DeckPanel : public BasePanel {
 public:
  DeckPanel() : BasePanel(PageType::Deck) {}
  COMPONENT(DeckPanel, BasePanel)
};

}  // namespace Viza
