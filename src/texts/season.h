#pragma once
#include <string_view>

/// Texts of the season and its pass.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/season.inc"
#undef KEY

}  // namespace Viza::Texts
