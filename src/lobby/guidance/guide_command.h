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

/// Returns the text of a message. Called when the message is shown.
using MessageGetter = std::function<std::string()>;
using Messages = std::vector<MessageGetter>;
/// Returns messages with fixed texts.
Messages FixedMessages(std::initializer_list<std::string_view> texts);

/// Steps that are reported to the analytics, to see how many players get that far.
DEFINE_ENUM(GuidanceFunnelTypes, StartingMainQuest_QuickJoin, StartingMainQuest_ChangedActiveScene)

DEFINE_ENUM(GuideCommandTypes, Dialogue, Focus, FocusDialogue, HighlightDialogue, WaitChangedScene,
            WriteTrackingEvent, WriteTrackingFunnel, FocusPanelContent, WaitFreeDailyDeal,
            WaitClaimAttendanceReward, OpenPopup)

/// Where the finger points at a button: at its lower edge or at its middle.
DEFINE_ENUM(GuideFingerAnchor, BottomCenter, CenterCenter)

/// One step of a guide. The functions below show which fields each type needs.
struct GuideCommand {
  int sequenceNumber = 0;  // position in the guide, from 1
  GuideCommandTypes type{};
  Messages messageGetters;
  GuidanceTrigger trigger{};  // identifies the target, together with `targetType` and `sequenceNumber`
  GuidanceTargetTypes targetType{};
  GuideFingerAnchor fingerAnchor{};
  std::string trackingEventName;  // default: the name of the guide
  GuidanceFunnelTypes trackingFunnelType{};
  PanelContentType panelContentType{};
  std::string popupName;
  std::function<void(Popup&)> openPopupAction;
  std::optional<float> overrideDuration;  // how many seconds the highlight takes to surround its target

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

struct GuideSequence {
  std::optional<GuidanceTrigger> Trigger;
  std::deque<GuideCommand> CommandQueue;

  GuideSequence() = default;
  GuideSequence(GuidanceTrigger trigger, std::deque<GuideCommand> commands);
};

namespace GuideSequenceData {

GuideSequence GetSequences(GuidanceTrigger trigger);

}  // namespace GuideSequenceData
}  // namespace Viza
