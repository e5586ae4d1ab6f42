#pragma once
#include <array>

#include "texts/text_producer.h"

namespace Viza::Texts {

/// Returns the hints that are shown while the player waits for a match.
std::array<Producer, 18> loadingHints();

}  // namespace Viza::Texts
