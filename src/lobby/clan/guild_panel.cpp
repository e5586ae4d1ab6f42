#include "lobby/clan/guild_panel.h"

#include "core/scenes/spotlight.h"
#include "lobby/clan/clan_list.h"
#include "lobby/clan/clan_main.h"
#include "player/backend/clan_component.h"
#include "player/lobby/clan_cache.h"

namespace Viza {

REGISTER_COMPONENT(GuildPanel);

void GuildPanel::OnCreated() {
  BasePanel::OnCreated();
  ShowClanOrList();
  BaseScene* scene = Spotlight::sceneCommand();
  if (!scene) return;
  m_subscribeKeys = {scene->EventBus().Subscribe(EventSourceTypes::UpdatedClan,
                                                 [this](const std::any&) { ShowClanOrList(); }),
                     scene->EventBus().Subscribe(EventSourceTypes::LeftClan, [this] {
                       ClanCache::instance()->Reset();  // the clan may no longer exist
                       ShowClanOrList();
                       if (active) OnPanelChanged(true);
                     })};
}

void GuildPanel::OnDestroyed() {
  BaseScene* scene = Spotlight::sceneCommand();
  for (const SceneEventSubscribeKey& key : m_subscribeKeys)
    if (scene) scene->EventBus().Unsubscribe(key);
}

void GuildPanel::ShowClanOrList() {
  const bool hasClan = ClanComponent::Joined();
  clanList->Object().SetActive(!hasClan);
  clanMain->Object().SetActive(hasClan);
  if (hasClan) clanMain->Bind(ClanComponent::Data);
}

void GuildPanel::OnPanelChanged(bool isCurrent) {
  BasePanel::OnPanelChanged(isCurrent);
  m_membershipRoutine.Stop();
  if (ClanComponent::Joined()) return clanMain->Focused(isCurrent);
  if (!isCurrent) return;
  clanList->Populate();
  StartRoutine(PollMembership(), m_membershipRoutine);
}

bool GuildPanel::TryCloseMenuOrCancel() {
  return ClanComponent::Joined() && clanMain->TryCloseMenuOrCancel();
}

/// Checks regularly whether a clan has accepted the player's application.
Routine GuildPanel::PollMembership() {
  constexpr float kPollIntervalSeconds = 10;
  while (!ClanComponent::Joined()) {
    ClanComponent::Load();
    co_await Seconds{kPollIntervalSeconds};
  }
}

void GuildPanel::PlayInClan(GameMode gameMode, const std::string& lostRoomId) {
  if (ClanComponent::Joined()) clanMain->PlayInClan(gameMode, lostRoomId);
}

void GuildPanel::Preview() {
  clanList->Object().SetActive(false);
  clanMain->Object().SetActive(true);
  clanMain->Preview();
}

}  // namespace Viza
