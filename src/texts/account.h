#pragma once
#include <string_view>

/// The player's profile, letters and settings.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/account.inc"
#undef KEY

// The same in every language.
inline std::string_view popupProfileLeagueStatBestTrophy() { return "Best Trophy"; }
inline std::string_view popupProfileLeagueStatBestSeasonTrophy() { return "Best Season Trophy"; }

}  // namespace Viza::Texts
