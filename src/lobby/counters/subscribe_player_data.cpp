#include "lobby/counters/subscribe_player_data.h"

#include "player/changes/player_data_manager.h"
#include "player/player_data_ready.h"
#include "player/session/auth_manager.h"

namespace Viza {

/// Each counter's event with its handler, in the order in which they are subscribed.
template <class F>
static void ForEachCounter(F&& pair) {
  using Events = PlayerDataManager;
  using Widget = ISubscribePlayerData;
  pair(&Events::OnTrophiesChanged, &Widget::OnTrophiesChanged);
  pair(&Events::OnExpChanged, &Widget::OnExpChanged);
  pair(&Events::OnDiamondsChanged, &Widget::OnDiamondsChanged);
  pair(&Events::OnCoinsChanged, &Widget::OnCoinsChanged);
  pair(&Events::OnCoopTicketChanged, &Widget::OnCoopTicketChanged);
  pair(&Events::OnPlatinumTicketChanged, &Widget::OnPlatinumTicketChanged);
  pair(&Events::OnMirrorTicketChanged, &Widget::OnMirrorTicketChanged);
  pair(&Events::OnRubyChanged, &Widget::OnRubyChanged);
  pair(&Events::OnCloverChanged, &Widget::OnCloverChanged);
  pair(&Events::OnCrownsChanged, &Widget::OnCrownsChanged);
  pair(&Events::ChangedCoopAdmission, &Widget::OnChangedCoopAdmission);
  pair(&Events::ChangedDungeonHeart, &Widget::OnChangedDungeonHeart);
}

void ISubscribePlayerData::OnStarted() {
  if (isPlayerDataReady) OnPlayerDataChanged();
  AuthManager::instance().OnPlayerDataChanged.Add(this, &ISubscribePlayerData::OnPlayerDataChanged);
}

void ISubscribePlayerData::OnPlayerDataChanged() {
  if (std::exchange(subscribePlayerData, true)) return;
  PlayerDataManager& player = PlayerDataManager::instance();
  ForEachCounter([&](auto event, auto handler) { (player.*event).Add(this, handler); });
}

void ISubscribePlayerData::OnDestroyed() {
  AuthManager::instance().OnPlayerDataChanged.Remove(this, &ISubscribePlayerData::OnPlayerDataChanged);
  if (!std::exchange(subscribePlayerData, false)) return;
  PlayerDataManager& player = PlayerDataManager::instance();
  ForEachCounter([&](auto event, auto handler) { (player.*event).Remove(this, handler); });
}

}  // namespace Viza
