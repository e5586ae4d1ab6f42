#pragma once
#include "lobby/frame/base_panel.h"

namespace Viza {

/// The clan's page.
class GuildPanel : public BasePanel {
 public:
  GuildPanel() : BasePanel(PageType::Guild) {}
  /// Presses the page's button for a game of this mode.
  void PlayInClan(GameMode) {}
  COMPONENT(GuildPanel, BasePanel)
};

}  // namespace Viza
