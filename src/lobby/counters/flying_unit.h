#pragma once
#include <functional>
#include <queue>

#include "lobby/counters/flying.h"

namespace Viza {

/// Animates the changes of a counter, one after the other. For example, on the counter's icon in a template:
///
///     <Image sprite="currency/crown"><Add component="FlyingUnit" type="Crown"/></Image>
class FlyingUnit : public Component {
 public:
  AddAmountType type{};
  Ref<SceneObject> shakingIcon;  // default: its own object
  Ref<Label> targetUnitText;     // may be null
  float lossDelay = 0;           // seconds before the number starts to count down after a loss

  /// Returns the active unit of this type, or null. If there are several, returns the one that was enabled
  /// last.
  static FlyingUnit* FindActive(AddAmountType type);
  /// Whether a change is being shown or waits for its turn.
  bool IsAnimating() const { return queuePlaying || !flyingQueue.empty(); }
  static bool IsAnyAnimating();

  /// Adds the change to the queue of animations. A change by 0 isn't animated: it updates the number at once.
  void UpdateUnit(const PlayerDataChangeArgument& change);

  void OnCreated() override;
  void OnEnabled() override;
  void OnFrame() override;
  void OnDisabled() override;

 private:
  void Play(const PlayerDataChangeArgument& change);

  std::queue<PlayerDataChangeArgument> flyingQueue;
  bool queuePlaying = false;
  COMPONENT(FlyingUnit, Component, type, shakingIcon, targetUnitText, lossDelay)
};

}  // namespace Viza
