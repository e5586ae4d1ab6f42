#pragma once
#include <string_view>

/// Texts of the player's profile, account, mail, battle history, settings and help pages.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/account.inc"
#undef KEY

// Not in the language tables, as they are the same in every language.
inline std::string_view popupProfileLeagueStatBestTrophy() { return "Best Trophy"; }
inline std::string_view popupProfileLeagueStatBestSeasonTrophy() { return "Best Season Trophy"; }

}  // namespace Viza::Texts
