#pragma once

namespace Viza {

struct ClanMessage;

/// Lets the game follow what a message of the chat tells about the clan. False: nobody has to read it.
bool ExecuteCommandIn(const ClanMessage& message);

}  // namespace Viza
