/*
 * Offers the 18 loading hints as getters instead of finished texts.
 */
#pragma once
#include <array>

#include "texts/text_getter.h"

namespace Viza::Texts {

std::array<TextGetter, 18> loadingHints();

}  // namespace Viza::Texts
