#pragma once
#include <string_view>

/// Why something couldn't be done, told by many screens.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/failures.inc"
#undef KEY

}  // namespace Viza::Texts
