#pragma once
#include <vector>

#include "records/clans/clan_messages.h"

/// Messages that pictures of the chat show.
namespace Viza::ChatExamples {

/// What members say, and what happens to the clan.
std::vector<SharedClanMessage> Talk();
/// Invitations to games, and how those ended.
std::vector<SharedClanMessage> Games();

}  // namespace Viza::ChatExamples
