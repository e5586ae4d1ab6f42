#pragma once

namespace Viza {

struct ClanMessage;

/// Updates the game if the message reports a change of the clan. Returns whether the message should be
/// displayed.
bool ExecuteCommandIn(const ClanMessage& message);

}  // namespace Viza
