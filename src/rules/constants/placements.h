#pragma once
#include <string_view>

/// Placements of rewarded advertisements, by their names in the advertisement service.
namespace Viza::Constants {

inline constexpr std::string_view RefreshDailyDealsPlacementKey = "RefreshDailyDeals";
inline constexpr std::string_view SupportAfterBattlePlacementKey = "SupportAfterBattle";
inline constexpr std::string_view BattleBoostPlacementKey = "BattleBoost";
inline constexpr std::string_view WinnerBoostPlacementKey = "WinnerBoost";
inline constexpr std::string_view CoopAdmissionKey = "CoopAdmission";
inline constexpr std::string_view DungeonHeartKey = "DungeonHeart";
inline constexpr std::string_view FreeDiamondDealKey = "FreeDiamondDeal";
inline constexpr std::string_view QuestRefreshKey = "QuestRefresh";
inline constexpr std::string_view GachaKey = "GachaKey";

}  // namespace Viza::Constants
