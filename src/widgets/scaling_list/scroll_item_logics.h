#pragma once
#include <string>

#include "widgets/scaling_list/f_scroll_item.h"

namespace Viza {

/// Enlarges an item as it approaches the middle of the view.
class ScrollScaleLogic : public IScrollItemLogic {
 public:
  explicit ScrollScaleLogic(FScrollItem& item) : scrollItem(item) {}
  void OnUpdate(float factor) override;

 private:
  static constexpr float MINSCALE = 1, MAXSCALE = 1.3f;
  FScrollItem& scrollItem;
};

/// An effect that runs once. It starts when its item is viewed, or when the previous effect starts it.
class TriggerEventLogic : public IScrollItemLogic {
 public:
  using Next = std::unique_ptr<TriggerEventLogic>;
  TriggerEventLogic(FScrollItem& item, float seconds, Next next = {})
      : scrollItem(item), eventTime(seconds), nextLogic(std::move(next)) {}

  void OnItemViewed() override { Trigger(); }
  /// The elapsed share of the effect's time. Always 1 if it takes no time.
  float Progress() const { return eventTime > 0 ? progressingTime / eventTime : 1; }

 protected:
  /// Called in each frame, including the first one. Returns false when the effect has ended.
  virtual bool LogicTick() = 0;
  /// Whether to start the effect now, while the previous one is running.
  virtual bool CheckTriggerCondition(const TriggerEventLogic& /*previous*/) const { return true; }

  FScrollItem& scrollItem;

 private:
  void Trigger();
  Routine Run();

  const float eventTime;
  float progressingTime = 0;
  Next nextLogic;
  bool m_hasBegun = false;
};

/// Sets a trigger of the item's animator.
class AnimationTriggerEventLogic : public TriggerEventLogic {
 public:
  AnimationTriggerEventLogic(FScrollItem& item, std::string trigger, float seconds = 0, Next next = {})
      : TriggerEventLogic(item, seconds, std::move(next)), triggerStr(std::move(trigger)) {}

 protected:
  bool LogicTick() override;

 private:
  const std::string triggerStr;
};

/// Opens the item after two thirds of the previous effect.
class OpenTowerEventLogic : public TriggerEventLogic {
 public:
  explicit OpenTowerEventLogic(FScrollItem& item) : TriggerEventLogic(item, 0) {}

 protected:
  bool LogicTick() override;
  bool CheckTriggerCondition(const TriggerEventLogic& previous) const override {
    return previous.Progress() >= 2.0f / 3;
  }
};

/// Shakes the item: first less and less, then more and more.
class ShakeEventLogic : public TriggerEventLogic {
 public:
  using TriggerEventLogic::TriggerEventLogic;

 protected:
  bool LogicTick() override;

 private:
  Vec2 m_shift;  // offset from the normal position
  float m_angle = 0;
};

}  // namespace Viza
