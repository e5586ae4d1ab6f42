#pragma once
#include <functional>
#include <queue>

#include "lobby/counters/flying.h"

namespace Viza {

/// Beside the icon of a counter: its gains fly here, one change after the other.
///
///     <Image sprite="currency/ruby"><Add component="FlyingUnit" type="Ruby"/>…
class FlyingUnit : public Component {
 public:
  AddAmountType type{};
  Ref<SceneObject> shakingIcon;  // its own object, unless the template names another
  Ref<Label> targetUnitText;     // may be absent
  float lossDelay = 0;           // seconds before it counts what is lost

  /// The last one in view that counts this; none when nothing does.
  static FlyingUnit* Of(AddAmountType type);
  /// Something still flies here, or waits for its turn.
  bool IsCounting() const { return queuePlaying || !flyingQueue.empty(); }
  /// Whether any in view does.
  static bool IsAnyCounting();

  /// Without a place where it was earned, the number just counts.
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
