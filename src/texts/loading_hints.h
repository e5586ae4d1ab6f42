#pragma once
#include <array>

#include "texts/text_producer.h"

namespace Viza::Texts {

std::array<Producer, 18> loadingHints();

}  // namespace Viza::Texts
