#include "lobby/chat/command_message_component.h"

#include "engine/format.h"
#include "texts/texts.h"

namespace Viza {

REGISTER_COMPONENT(CommandMessageComponent);

static std::string_view PatternOf(CommandMessageTypes type) {
  switch (type) {
    case CommandMessageTypes::Created:
      return Texts::clanChatMessage_Created();
    case CommandMessageTypes::MemberJoined:
      return Texts::clanChatMessage_Joined();
    case CommandMessageTypes::MemberLeft:
      return Texts::clanChatMessage_Left();
    case CommandMessageTypes::Kickedout:
      return Texts::clanChatMessage_Kickedout();
    case CommandMessageTypes::Deleted:
      return Texts::clanChatMessage_Deleted();
    case CommandMessageTypes::Accepted:
      return Texts::clanChatMessage_Accepted();
    default:
      return {};
  }
}

std::string CommandMessageComponent::ToText(const CommandMessage& message) {
  std::vector<std::string> names = message.textArgs;
  names.resize(2);  // another game may have sent fewer
  return Format(PatternOf(message.commandType), names[0], names[1]);
}

void CommandMessageComponent::Show(const ClanMessage& message) {
  messageLabel->text = ToText(static_cast<const CommandMessage&>(message));
}

}  // namespace Viza
