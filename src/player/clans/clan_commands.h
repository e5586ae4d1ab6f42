#pragma once

namespace Viza {

struct ClanMessage;

/// Whether the clan's page should display the message. False if it removes the player from the clan, which
/// has a message of its own. Ask before ExecuteCommandIn, because the answer depends on the player's clan.
bool ShouldDisplay(const ClanMessage& message);
/// Updates the game if the message reports a change of the clan.
void ExecuteCommandIn(const ClanMessage& message);

}  // namespace Viza
