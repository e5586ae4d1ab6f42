#pragma once
#include <vector>

#include "core/scenes/scene_event_bus.h"
#include "lobby/frame/base_panel.h"
#include "rules/battles/battle_types.h"

namespace Viza {

class ClanList;
class ClanMain;

/// The clan's page: the player's clan, or those that he can join.
class GuildPanel : public BasePanel {
 public:
  GuildPanel() : BasePanel(PageType::Guild) {}
  /// Opens a room for a member of the clan, or again the one that was lost.
  void PlayInClan(GameMode gameMode, const std::string& lostRoom = {});

  void OnPanelChanged(bool isCurrent) override;
  bool CancelWhatIsOpen() override;
  void OnTapped(PointerEvent&) override {}  // a room that waits isn't given up in passing
  void OnCreated() override;
  void OnDestroyed() override;
  void Preview();

 private:
  void ShowClan();
  Routine WaitForMembership();

  Ref<ClanList> clanList;
  Ref<ClanMain> clanMain;
  std::vector<SceneEventSubscribeKey> m_subscribeKeys;
  RoutineHandle m_asking;
  COMPONENT(GuildPanel, BasePanel, clanList, clanMain, Preview)
};

}  // namespace Viza
