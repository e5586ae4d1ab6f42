#pragma once
#include <array>

#include "texts/text_producer.h"

namespace Viza::Texts {

/// Hints to choose from while something loads.
std::array<Producer, 18> loadingHints();

}  // namespace Viza::Texts
