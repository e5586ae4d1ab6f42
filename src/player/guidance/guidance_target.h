#pragma once
#include "engine/component_type.h"
#include "rules/player_types.h"

namespace Viza {

/// The elements that a guide can point at: a button to press, an area to explain, a daily deal, or the day of
/// the attendance book whose reward can be claimed.
DEFINE_ENUM(GuidanceTargetTypes, Button, Rect, ShopItem, AttendanceRewardItem)

/// Marks an element that a guide can point at. It is added in the element's template. For Button and Rect,
/// also set the guide and the number of its step. Put ShopItem on the button of a deal. Put
/// AttendanceRewardItem inside the button of a day, in an object that is only visible while the reward can be
/// claimed.
class GuidanceTarget : public Component {
 public:
  GuidanceTargetTypes Type() const { return type; }
  bool IsEqual(GuidanceTrigger guide, int step, GuidanceTargetTypes targetType) const {
    return trigger == guide && sequenceNumber == step && type == targetType;
  }

 private:
  GuidanceTrigger trigger = GuidanceTrigger::Nothing;
  int sequenceNumber = 0;  // number of the step, from 1
  GuidanceTargetTypes type{};
  COMPONENT(GuidanceTarget, Component, trigger, sequenceNumber, type)
};

}  // namespace Viza
