#pragma once
#include <array>

#include "texts/text_producer.h"

namespace Viza::Texts {

/// Returns short tips for players, such as those on the loading screens.
std::array<Producer, 18> loadingHints();

}  // namespace Viza::Texts
