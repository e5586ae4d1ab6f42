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

static void LeaveClanWithMessage(std::string_view farewell) {
  const std::string text = Format(farewell, (*ClanComponent::Data)->Name);
  if (ToastMessage* toast = ToastMessage::instance()) toast->ShowMessage(text);
  ClanComponent::DeletedByAdmin();
}

static bool Execute(const CommandMessage& command) {
  const std::vector<std::string>& args = command.commandArgs;
  const auto arg = [&](std::size_t i) { return i < args.size() ? args[i] : std::string(); };
  switch (command.commandType) {
    case CommandMessageTypes::MemberJoined:
    case CommandMessageTypes::Accepted:
      ClanComponent::Refresh();
      return true;
    case CommandMessageTypes::MemberLeft:
      RemoveMember(arg(0));
      return true;
    case CommandMessageTypes::Kickedout:
      if (!ClanComponent::IsMyClan(arg(1))) return true;
      if (arg(0) != PlayFabCommunicator::TitlePlayerAccount->Id) {
        RemoveMember(arg(0));
        return true;
      }
      LeaveClanWithMessage(Texts::clanChatMessage_KickedoutTarget());
      return false;
    case CommandMessageTypes::Deleted:
      if (ClanComponent::IsMyClan(arg(0))) LeaveClanWithMessage(Texts::clanChatMessage_Deleted());
      return false;
    case CommandMessageTypes::ChangedRole:
      (*ClanComponent::Data)->UpdateRole(arg(0), arg(1));
      NotifyUpdate(ClanComponent::Data);
      return false;
    default:
      return true;
  }
}

bool ExecuteCommandIn(const ClanMessage& message) {
  const auto* command = dynamic_cast<const CommandMessage*>(&message);
  return !command || (ClanComponent::Joined() && Execute(*command));
}

}  // namespace Viza
