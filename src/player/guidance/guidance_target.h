#pragma once
#include "engine/component_type.h"
#include "rules/player_types.h"

namespace Viza {

/// What a guide can point at: a button to press, an area that is explained, a deal of the day, and the day of
/// the attendance book whose reward can be claimed.
DEFINE_ENUM(GuidanceTargetTypes, Button, Rect, ShopItem, AttendanceRewardItem)

/// Marks an element for the guides of the lobby: one line in its template, and no code.
///
/// The first two types say which step of which guide they serve. The others need no more than their type: a
/// deal's mark stands on its button, a day's inside its button, in what is shown only while it can be
/// claimed.
class GuidanceTarget : public Component {
 public:
  GuidanceTargetTypes Type() const { return type; }
  bool IsEqual(GuidanceTrigger ofGuide, int step, GuidanceTargetTypes ofType) const {
    return trigger == ofGuide && sequenceNumber == step && type == ofType;
  }

 private:
  GuidanceTrigger trigger = GuidanceTrigger::Nothing;
  int sequenceNumber = 0;  // of the step, counted from 1
  GuidanceTargetTypes type{};
  COMPONENT(GuidanceTarget, Component, trigger, sequenceNumber, type)
};

}  // namespace Viza
