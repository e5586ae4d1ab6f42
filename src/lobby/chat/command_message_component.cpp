#include "lobby/chat/command_message_component.h"

#include "engine/format.h"
#include "texts/clans.h"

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
  names.resize(2);  // most messages contain fewer names
  return Format(PatternOf(message.commandType), names[0], names[1]);
}

static const char* PictureNameOf(CommandMessageTypes type) {
  switch (type) {
    case CommandMessageTypes::MemberJoined:
    case CommandMessageTypes::Accepted:
      return "icon/member_joined";
    case CommandMessageTypes::MemberLeft:
      return "icon/member_left";
    case CommandMessageTypes::Kickedout:
      return "icon/member_kicked";
    case CommandMessageTypes::Deleted:
      return "icon/cross";
    default:
      return "nav/clan";
  }
}

void CommandMessageComponent::Show(const ClanMessage& message) {
  const auto& command = static_cast<const CommandMessage&>(message);
  messageLabel->text = ToText(command);
  picture->sprite = PictureNameOf(command.commandType);
}

}  // namespace Viza
