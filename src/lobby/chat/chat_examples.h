#pragma once
#include <vector>

#include "records/clans/clan_messages.h"

/// Example messages for previews of the chat.
namespace Viza::ChatExamples {

/// Messages of members, and messages about events of the clan.
std::vector<ClanMessagePtr> MakeConversation();
/// Invitations to games, and their results.
std::vector<ClanMessagePtr> MakeGameMessages();

}  // namespace Viza::ChatExamples
