#pragma once
#include "services/functions/server_functions.h"

namespace Viza {

/// Returns the emoticons that the shop can offer and that the player doesn't own yet.
std::vector<Emoticon::Types> GetMissingEmoticons(const FunctionCall& call);

}  // namespace Viza
