#pragma once
#include <array>

#include "texts/text_producer.h"

namespace Viza::Texts {

/// Returns short tips, which the game shows while it searches for another player.
std::array<Producer, 18> loadingHints();

}  // namespace Viza::Texts
