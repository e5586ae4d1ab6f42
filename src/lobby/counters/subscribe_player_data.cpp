#include "lobby/counters/subscribe_player_data.h"

#include "player/changes/player_counter.h"
#include "player/player_data_ready.h"
#include "player/session/auth_manager.h"

namespace Viza {

/// Calls `visit` with each counter's event and handler.
template <class F>
static void ForEachCounterEvent(F&& visit) {
  using Events = PlayerDataManager;
  using Subscriber = ISubscribePlayerData;
  visit(&Events::OnTrophiesChanged, &Subscriber::OnTrophiesChanged);
  visit(&Events::OnExpChanged, &Subscriber::OnExpChanged);
  for (const PlayerCounter& counter : kPlayerCounters)
    visit(counter.changedEvent, &Subscriber::OnCounterChanged);
}

void ISubscribePlayerData::OnStarted() {
  if (isPlayerDataReady) OnPlayerDataChanged();
  AuthManager::instance().OnPlayerDataChanged.Add(this, &ISubscribePlayerData::OnPlayerDataChanged);
}

void ISubscribePlayerData::OnPlayerDataChanged() {
  if (std::exchange(subscribePlayerData, true)) return;
  PlayerDataManager& player = PlayerDataManager::instance();
  ForEachCounterEvent([&](auto event, auto handler) { (player.*event).Add(this, handler); });
}

void ISubscribePlayerData::OnDestroyed() {
  AuthManager::instance().OnPlayerDataChanged.Remove(this, &ISubscribePlayerData::OnPlayerDataChanged);
  if (!std::exchange(subscribePlayerData, false)) return;
  PlayerDataManager& player = PlayerDataManager::instance();
  ForEachCounterEvent([&](auto event, auto handler) { (player.*event).Remove(this, handler); });
}

}  // namespace Viza
