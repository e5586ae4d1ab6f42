#pragma once
#include "services/functions/server_functions.h"

namespace Viza {

/// The emoticons on sale that the player doesn't own yet.
std::vector<Emoticon::Types> MissingEmoticons(const FunctionCall& call);

}  // namespace Viza
