#pragma once
#include <deque>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "core/scenes/panel_content_type.h"
#include "player/guidance/guidance_target.h"

namespace Viza {

class Popup;

/// A message is made when it is shown.
using MessageGetter = std::function<std::string()>;
using Messages = std::vector<MessageGetter>;
/// Messages that are known already.
Messages Fixed(std::initializer_list<std::string_view> texts);

/// A step that is counted: how many players get as far?
DEFINE_ENUM(GuidanceFunnelTypes, StartingMainQuest_QuickJoin, StartingMainQuest_ChangedActiveScene)

DEFINE_ENUM(GuideCommandTypes, Dialogue, Focus, FocusDialogue, HighlightDialogue, WaitChangedScene,
            WriteTrackingEvent, WriteTrackingFunnel, FocusPanelContent, WaitFreeDailyDeal,
            WaitClaimAttendanceReward, OpenPopup)

/// Where the finger stands on a button: below its foot, or in its middle.
DEFINE_ENUM(GuideFingerAnchor, BottomCenter, CenterCenter)

/// One step of a guide. Its makers below tell what each kind needs.
struct GuideCommand {
  int sequenceNumber = 0;  // its place in the guide, counted from 1
  GuideCommandTypes type{};
  Messages messageGetters;
  GuidanceTrigger trigger{};  // of the target, with its type
  GuidanceTargetTypes targetType{};
  GuideFingerAnchor fingerAnchor{};
  std::string trackingEventName;  // empty: the guide's own name
  GuidanceFunnelTypes trackingFunnelType{};
  PanelContentType panelContentType{};
  std::string popupName;
  std::function<void(Popup&)> openPopupAction;
  std::optional<float> overrideDuration;  // of a highlight, in seconds

  static GuideCommand Dialogue(Messages messages);
  static GuideCommand Focus(GuidanceTrigger trigger, GuidanceTargetTypes target,
                            GuideFingerAnchor finger = GuideFingerAnchor::BottomCenter);
  static GuideCommand FocusDialogue(GuidanceTrigger trigger, GuidanceTargetTypes target,
                                    MessageGetter message,
                                    GuideFingerAnchor finger = GuideFingerAnchor::BottomCenter);
  static GuideCommand HighlightDialogue(GuidanceTrigger trigger, GuidanceTargetTypes target,
                                        Messages messages, std::optional<float> duration = {});
  static GuideCommand WaitChangedScene() { return {.type = GuideCommandTypes::WaitChangedScene}; }
  static GuideCommand WriteTrackingEvent(std::string eventName);
  static GuideCommand WriteTrackingFunnel(GuidanceFunnelTypes funnel);
  static GuideCommand FocusPanelContent(PanelContentType content);
  static GuideCommand WaitFreeDailyDeal() { return {.type = GuideCommandTypes::WaitFreeDailyDeal}; }
  static GuideCommand WaitClaimAttendanceReward(Messages messages);
  static GuideCommand OpenPopup(std::string popupName, std::function<void(Popup&)> setUp);
};

/// A guide: its steps in their order.
struct GuideSequence {
  std::optional<GuidanceTrigger> Trigger;
  std::deque<GuideCommand> CommandQueue;

  GuideSequence() = default;
  GuideSequence(GuidanceTrigger trigger, std::deque<GuideCommand> commands);
};

/// The guides as they are written, made anew for each run.
namespace GuideSequenceData {

GuideSequence GetSequences(GuidanceTrigger trigger);

}  // namespace GuideSequenceData
}  // namespace Viza
