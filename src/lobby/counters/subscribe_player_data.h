#pragma once
#include "engine/component_type.h"
#include "player/changes/player_data_change_argument.h"

namespace Viza {

/// Base of the lobby's widgets that show counters of the player: they hear of every change as soon as the
/// player's data is there. A subclass overrides what it shows.
class ISubscribePlayerData : public Component {
 public:
  void OnStarted() override;
  void OnDestroyed() override;

  /// New data of the player; a subclass calls its base.
  virtual void OnPlayerDataChanged();

  virtual void OnTrophiesChanged(const PlayerDataChangeArgument&) {}
  virtual void OnExpChanged(const PlayerDataChangeArgument&) {}
  /// All the others: `change.counter` tells which.
  virtual void OnCounterChanged(const PlayerDataChangeArgument&) {}

 private:
  bool subscribePlayerData = false;
  COMPONENT(ISubscribePlayerData, Component)
};

}  // namespace Viza
