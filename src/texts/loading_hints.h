#pragma once
#include <array>

#include "texts/text_producer.h"

namespace Viza::Texts {

/// Returns the tips that MatchingPopup shows to the player.
std::array<Producer, 18> loadingHints();

}  // namespace Viza::Texts
