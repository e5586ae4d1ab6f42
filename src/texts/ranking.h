#pragma once
#include <cstdint>
#include <string>
#include <string_view>

/// Texts of trophies, leaderboards and ranks.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/ranking.inc"
#undef KEY

inline std::string_view season_end_title() { return leaderboardSeasonEnd(); }

std::string GetOridinalRank(std::int32_t rank);

}  // namespace Viza::Texts
