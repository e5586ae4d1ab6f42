#include "lobby/guidance/guide_command.h"

namespace Viza {

Messages FixedMessages(std::initializer_list<std::string_view> texts) {
  Messages messages;
  for (const std::string_view text : texts)
    messages.emplace_back([text = std::string(text)] { return text; });
  return messages;
}

// ---- Commands and sequences

GuideCommand GuideCommand::Dialogue(Messages messages) {
  return {.type = GuideCommandTypes::Dialogue, .messageGetters = std::move(messages)};
}
GuideCommand GuideCommand::Focus(GuidanceTrigger trigger, GuidanceTargetTypes target,
                                 GuideFingerAnchor finger) {
  return {.type = GuideCommandTypes::Focus, .trigger = trigger, .targetType = target, .fingerAnchor = finger};
}
GuideCommand GuideCommand::FocusDialogue(GuidanceTrigger trigger, GuidanceTargetTypes target,
                                         MessageGetter message, GuideFingerAnchor finger) {
  GuideCommand command = Focus(trigger, target, finger);
  command.type = GuideCommandTypes::FocusDialogue;
  command.messageGetters = {std::move(message)};
  return command;
}
GuideCommand GuideCommand::HighlightDialogue(GuidanceTrigger trigger, GuidanceTargetTypes target,
                                             Messages messages, std::optional<float> duration) {
  return {.type = GuideCommandTypes::HighlightDialogue,
          .messageGetters = std::move(messages),
          .trigger = trigger,
          .targetType = target,
          .overrideDuration = duration};
}
GuideCommand GuideCommand::WriteTrackingEvent(std::string eventName) {
  return {.type = GuideCommandTypes::WriteTrackingEvent, .trackingEventName = std::move(eventName)};
}
GuideCommand GuideCommand::WriteTrackingFunnel(GuidanceFunnelTypes funnel) {
  return {.type = GuideCommandTypes::WriteTrackingFunnel, .trackingFunnelType = funnel};
}
GuideCommand GuideCommand::FocusPanelContent(PanelContentType content) {
  return {.type = GuideCommandTypes::FocusPanelContent, .panelContentType = content};
}
GuideCommand GuideCommand::WaitClaimAttendanceReward(Messages messages) {
  return {.type = GuideCommandTypes::WaitClaimAttendanceReward, .messageGetters = std::move(messages)};
}
GuideCommand GuideCommand::OpenPopup(std::string popupName, std::function<void(Popup&)> setUp) {
  return {.type = GuideCommandTypes::OpenPopup,
          .popupName = std::move(popupName),
          .openPopupAction = std::move(setUp)};
}

GuideSequence::GuideSequence(GuidanceTrigger trigger, std::deque<GuideCommand> commands)
    : Trigger(trigger), CommandQueue(std::move(commands)) {
  int number = 0;
  for (GuideCommand& command : CommandQueue) command.sequenceNumber = ++number;
}

}  // namespace Viza
