#pragma once
#include <string_view>

/// Texts of battles and their results.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/battle.inc"
#undef KEY

}  // namespace Viza::Texts
