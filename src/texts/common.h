#pragma once
#include <string_view>

/// Texts that many screens use.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/common.inc"
#undef KEY

}  // namespace Viza::Texts
