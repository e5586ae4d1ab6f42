#pragma once
#include <string_view>

/// The season: its track, and its pass.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/season.inc"
#undef KEY

}  // namespace Viza::Texts
