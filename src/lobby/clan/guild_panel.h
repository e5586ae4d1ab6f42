#pragma once
#include "lobby/frame/base_panel.h"

namespace Viza {

class ClanList;

/// The clan's page: for a player without one, the clans that can be joined.
class GuildPanel : public BasePanel {
 public:
  GuildPanel() : BasePanel(PageType::Guild) {}
  void OnPanelChanged(bool isCurrent) override;

 private:
  Ref<ClanList> clanList;
  COMPONENT(GuildPanel, BasePanel, clanList)
};

}  // namespace Viza
