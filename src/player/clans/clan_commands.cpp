#include "player/clans/clan_commands.h"

#include "core/popups/toast_message.h"
#include "core/scenes/spotlight.h"
#include "engine/format.h"
#include "player/backend/clan_component.h"
#include "player/backend/play_fab_communicator.h"
#include "records/clans/clan_messages.h"
#include "texts/clans.h"

namespace Viza {

static void RemoveMember(const std::string& accountId) {
  (*ClanComponent::Data)->Kickout(accountId);
  if (BaseScene* scene = Spotlight::sceneCommand())
    scene->EventBus().Input(EventSourceTypes::RemovedClanMember, accountId);
}

static void ShowMessageAndForgetClan(std::string_view messageFormat) {
  const std::string text = Format(messageFormat, (*ClanComponent::Data)->Name);
  if (ToastMessage* toast = ToastMessage::instance()) toast->ShowMessage(text);
  ClanComponent::DeletedByAdmin();
}

static std::string GetArgument(const CommandMessage& command, std::size_t index) {
  return index < command.commandArgs.size() ? command.commandArgs[index] : std::string();
}

/// Whether the signed-in player has been removed from their clan.
static bool WasLocalPlayerKicked(const CommandMessage& command) {
  return command.commandType == CommandMessageTypes::Kickedout &&
         ClanComponent::IsMyClan(GetArgument(command, 1)) &&
         GetArgument(command, 0) == PlayFabCommunicator::TitlePlayerAccount->Id;
}

bool ShouldDisplay(const ClanMessage& message) {
  const auto* command = dynamic_cast<const CommandMessage*>(&message);
  return !command || (ClanComponent::Joined() && command->commandType != CommandMessageTypes::Deleted &&
                      !WasLocalPlayerKicked(*command));
}

void ExecuteCommandIn(const ClanMessage& message) {
  const auto* command = dynamic_cast<const CommandMessage*>(&message);
  if (!command || !ClanComponent::Joined()) return;
  switch (command->commandType) {
    case CommandMessageTypes::MemberJoined:
    case CommandMessageTypes::Accepted:
      return ClanComponent::Refresh();
    case CommandMessageTypes::MemberLeft:
      return RemoveMember(GetArgument(*command, 0));
    case CommandMessageTypes::Kickedout:
      if (WasLocalPlayerKicked(*command))
        return ShowMessageAndForgetClan(Texts::clanChatMessage_KickedoutTarget());
      if (ClanComponent::IsMyClan(GetArgument(*command, 1))) RemoveMember(GetArgument(*command, 0));
      return;
    case CommandMessageTypes::Deleted:
      if (ClanComponent::IsMyClan(GetArgument(*command, 0)))
        ShowMessageAndForgetClan(Texts::clanChatMessage_Deleted());
      return;
    case CommandMessageTypes::ChangedRole:
      (*ClanComponent::Data)->UpdateRole(GetArgument(*command, 0), GetArgument(*command, 1));
      return NotifyUpdate(ClanComponent::Data);
    default:
      return;
  }
}

}  // namespace Viza
