#pragma once
#include <string_view>

/// Error messages about missing currency, failed requests and disk errors.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/failures.inc"
#undef KEY

}  // namespace Viza::Texts
