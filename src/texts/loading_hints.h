#pragma once
#include <array>

#include "texts/text_producer.h"

namespace Viza::Texts {

/// Returns the hints for loading screens. The caller picks one of them.
std::array<Producer, 18> loadingHints();

}  // namespace Viza::Texts
