#include "lobby/offers/package_popup_helpers.h"

#include <algorithm>
#include <array>

#include "core/device/prefs.h"
#include "core/scenes/spotlight.h"
#include "player/backend/shop_component.h"
#include "player/changes/player_cache.h"
#include "player/player_data.h"
#include "popups/shop/package_popup.h"
#include "popups/shop/support_package_legend_popup.h"
#include "rules/random_number_gen.h"
#include "rules/rewards/garage.h"
#include "rules/title_data.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"
#include "widgets/goods/package_offer.h"

namespace Viza {

static void OpenPackagePopup(const PackageOffer& offer) {
  Spotlight::sceneCommand()->OpenPopup<PackagePopup>([&](PackagePopup& popup) { popup.SetPackage(offer); });
}

static bool IsLostDungeon(const PlayerData_History& game) {
  return game.gameMode == GameMode::Dungeon && game.Outcome() == BattleOutcome::Lost && !game.isSurrender;
}

/// Whether the player has lost `lastGame` and the dungeon game before it, without surrendering. Void games
/// and games before the last support deal don't count. The account's history may not contain `lastGame` yet.
static bool HasLostTwoDungeons(const PlayerData_History& lastGame) {
  const PlayerData& player = PlayerData::instance();
  const auto& games = player.histories;  // the newest last
  const auto before = std::ranges::find_if(games.rbegin(), games.rend(), [&](const auto& game) {
    return game.gameMode == GameMode::Dungeon && !game.wasBattleWithFriend &&
           game.Outcome() != BattleOutcome::Void && game.gameId != lastGame.gameId;
  });
  // After a restart, the game doesn't know the last support deal until the player loses a duel.
  const int supportDealAt = player.supportDeal ? player.supportDeal->activatedAt : 0;
  return IsLostDungeon(lastGame) && !lastGame.wasBattleWithFriend && before != games.rend() &&
         IsLostDungeon(*before) && before->endedAt > supportDealAt;
}

bool IsLostDuel(const PlayerData_History& game) {
  return game.gameMode == GameMode::Battle && !game.wasBattleWithFriend &&
         game.Outcome() == BattleOutcome::Lost;
}

// ---- The tier package

bool TierPackagePopupHelper::CheckConditionForBattleMode(const PlayerData_History& lastGame) {
  constexpr std::array kLosingStreaks{-3, -5, -8, -10, -15, -20, -25, -30};
  const PlayerData& player = PlayerData::instance();
  return player.IsTierPackageActive() && IsLostDuel(lastGame) &&
         std::ranges::count(kLosingStreaks, player.WinStreak()) > 0;
}

bool TierPackagePopupHelper::CheckConditionForDungeonMode(const PlayerData_History& lastGame) {
  return PlayerData::instance().IsTierPackageActive() && HasLostTwoDungeons(lastGame);
}

void TierPackagePopupHelper::ShowPopup() {
  const auto packages = PlayerData::instance().ActiveTierPackages();
  if (!packages.empty()) OpenPackagePopup(OfferOf(packages.front()));
}

// ---- The starter pack

bool StarterPackPopupHelper::CheckConditionForDungeonMode(const PlayerData_History& lastGame) {
  return PlayerData::instance().StarterPackageAvailable() && HasLostTwoDungeons(lastGame);
}

void StarterPackPopupHelper::ShowPopup() {
  const PlayerData& player = PlayerData::instance();
  if (player.StarterPackageAvailable())
    OpenPackagePopup(OfferOf(player.specialDeal->oncePackageDeals.front()));
}

// ---- The legendary tower

/// The package with a legendary tower. Null if the title data contains none.
static const GarageSupportPackage* FindLegendPackage() {
  const auto& packages = TitleData::instance().garage().supportPackages;
  return packages.empty() ? nullptr : &packages.front();
}

static bool IsInTrophyRange(int trophies) { return trophies > 1'500 && trophies < 5'000; }

/// Whether the player has few enough legendary towers for the offer.
static bool HasFewLegends() {
  constexpr float kMaxOwnedPercent = 75;  // percent
  const int owned = PlayerData::instance().GetCountOfRarityTowers(Rarity::Legend);
  const std::size_t all = RarityRule::GetAllRarityCards(Rarity::Legend).size();
  return all > 0 && static_cast<float>(owned) / static_cast<float>(all) * 100 <= kMaxOwnedPercent;
}

/// Returns the tower with the most damage among the last opponent's legendary towers that the player doesn't
/// have.
static VizaType FindUnownedOpponentLegend() {
  for (const auto& [type, damage] : PlayerCache::instance().OpponentPlayerDeckInPreviousBattleStage)
    if (RarityRule::GetRarity(type) == Rarity::Legend && !PlayerData::instance().GetViza(type)) return type;
  return VizaType::None;
}

/// Decides with a random number whether to make the offer after this losing streak. The necessary streak and
/// the probability change from day to day.
static bool IsDayPercentCondition(int winStreak) {
  struct Day {
    int streak, percent;
  };
  constexpr std::array<Day, 4> kDailyConditions{{{-2, 50}, {-3, 75}, {-4, 80}, {-5, 90}}};
  constexpr int kSecondsPerDay = 86'400;
  const Day day = kDailyConditions[static_cast<std::size_t>(TimeHelper::NowTimestamp() / kSecondsPerDay) %
                                   kDailyConditions.size()];
  return winStreak <= day.streak && RandomNumberGen::IsPercentage(day.percent);
}

VizaType SupportPackageLegend1PopupHelper::CheckCondition(const PlayerData_History& lastGame) {
  const PlayerData& player = PlayerData::instance();
  if (!FindLegendPackage() || !IsLostDuel(lastGame) || !IsInTrophyRange(player.BattleTrophy()) ||
      !HasFewLegends())
    return VizaType::None;
  const VizaType legend = FindUnownedOpponentLegend();
  return legend != VizaType::None && Prefs::SupportPackageLegend1::SecondsLeft() == 0 &&
                 IsDayPercentCondition(player.WinStreak())
             ? legend
             : VizaType::None;
}

void SupportPackageLegend1PopupHelper::CheckServer(VizaType towerType, std::function<void()> onAgreed) {
  if (const GarageSupportPackage* package = FindLegendPackage())
    ShopComponent::CheckSupportPackageLegend1(towerType, package->productId,
                                              [=](const JsonObject&) { onAgreed(); });
}

void SupportPackageLegend1PopupHelper::ShowPopup(VizaType towerType) {
  const GarageSupportPackage* package = FindLegendPackage();
  if (!package || RarityRule::GetRarity(towerType) != Rarity::Legend) return;
  Prefs::SupportPackageLegend1::ClearAndReset();
  Spotlight::sceneCommand()->OpenPopup<SupportPackageLegendPopup>(
      [&](SupportPackageLegendPopup& popup) { popup.SetData(towerType, package->productId); });
}

}  // namespace Viza
