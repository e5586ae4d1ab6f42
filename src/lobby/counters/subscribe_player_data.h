#pragma once
#include "engine/component_type.h"
#include "player/changes/player_data_change_argument.h"

namespace Viza {

/// Base of components that display the player's counters. Once the player's data has been loaded, each change
/// of a counter calls one of the functions below.
class ISubscribePlayerData : public Component {
 public:
  void OnStarted() override;
  void OnDestroyed() override;

  /// Called when the player's data is ready, and again after changes. Overrides must call the base.
  virtual void OnPlayerDataChanged();

  virtual void OnTrophiesChanged(const PlayerDataChangeArgument&) {}
  virtual void OnExpChanged(const PlayerDataChangeArgument&) {}
  /// Called for all other counters. The argument's `counter` is the one that has changed.
  virtual void OnCounterChanged(const PlayerDataChangeArgument&) {}

 private:
  bool subscribePlayerData = false;
  COMPONENT(ISubscribePlayerData, Component)
};

}  // namespace Viza
