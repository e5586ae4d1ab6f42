#pragma once
#include <vector>

#include "core/scenes/scene_event_bus.h"
#include "lobby/scene/base_panel.h"
#include "rules/battles/battle_types.h"

namespace Viza {

class ClanList;
class ClanMain;

/// The clan page. It shows the player's clan, or a list of clans if they have none.
class GuildPanel : public BasePanel {
 public:
  GuildPanel() : BasePanel(PageType::Guild) {}
  /// Opens a room that another member of the clan can join. `lostRoomId` is the id of a lost room to reopen,
  /// or empty for a new one.
  void PlayInClan(GameMode gameMode, const std::string& lostRoomId = {});

  void OnPanelChanged(bool isCurrent) override;
  bool TryCloseMenuOrCancel() override;
  // A tap outside of all widgets must not stop the wait for another member
  void OnTapped(PointerEvent&) override {}
  void OnCreated() override;
  void OnDestroyed() override;
  void Preview();

 private:
  void ShowClanOrList();
  Routine PollMembership();

  Ref<ClanList> clanList;
  Ref<ClanMain> clanMain;
  std::vector<SceneEventSubscribeKey> m_subscribeKeys;
  RoutineHandle m_membershipRoutine;
  COMPONENT(GuildPanel, BasePanel, clanList, clanMain, Preview)
};

}  // namespace Viza
