#pragma once
#include "lobby/frame/base_panel.h"

namespace Viza {

/// The clan's page.
class GuildPanel : public BasePanel {
 public:
  GuildPanel() : BasePanel(PageType::Guild) {}
  COMPONENT(GuildPanel, BasePanel)
};

}  // namespace Viza
