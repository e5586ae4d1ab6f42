#pragma once
#include <string>

#include "widgets/scaling_list/f_scroll_item.h"

namespace Viza {

/// Lets an item grow towards the middle.
class ScrollScaleLogic : public IScrollItemLogic {
 public:
  explicit ScrollScaleLogic(FScrollItem& item) : scrollItem(item) {}
  void OnUpdate(float factor) override;

 private:
  static constexpr float MINSCALE = 1, MAXSCALE = 1.3f;
  FScrollItem& scrollItem;
};

/// Something that happens to an item when it is viewed, once. It may start the next such thing on its way.
class TriggerEventLogic : public IScrollItemLogic {
 public:
  using Next = std::unique_ptr<TriggerEventLogic>;
  TriggerEventLogic(FScrollItem& item, float seconds, Next next = {})
      : scrollItem(item), eventTime(seconds), nextLogic(std::move(next)) {}

  void OnItemViewed() override { Trigger(); }
  /// How much of its time has passed. What takes no time is over at once.
  float Share() const { return eventTime > 0 ? progressingTime / eventTime : 1; }

 protected:
  /// In each frame, the first included; false when it is over.
  virtual bool LogicTick() = 0;
  /// Whether it begins while the one before it is under way.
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

/// Opens the item when two thirds of what goes before are over.
class OpenTowerEventLogic : public TriggerEventLogic {
 public:
  explicit OpenTowerEventLogic(FScrollItem& item) : TriggerEventLogic(item, 0) {}

 protected:
  bool LogicTick() override;
  bool CheckTriggerCondition(const TriggerEventLogic& previous) const override {
    return previous.Share() >= 2.0f / 3;
  }
};

/// Shakes the item: it calms down, then trembles more and more.
class ShakeEventLogic : public TriggerEventLogic {
 public:
  using TriggerEventLogic::TriggerEventLogic;

 protected:
  bool LogicTick() override;

 private:
  Vec2 m_shift;  // from its own place
  float m_angle = 0;
};

}  // namespace Viza
