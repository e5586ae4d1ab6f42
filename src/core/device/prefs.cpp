#include "core/device/prefs.h"

#include "rules/time_helper.h"

namespace Viza {

static std::int32_t After(double hours) {
  constexpr double kSeconds = 3600;
  return TimeHelper::NowTimestamp() + static_cast<std::int32_t>(hours * kSeconds);
}

namespace Prefs {

void CachedPlayer::Cache(std::string_view playFabId, std::string_view platformId, std::string_view nickname,
                         std::int32_t tier, std::int32_t trophy, std::int32_t coins, std::int32_t diamonds) {
  PlayFabId = playFabId;
  PlatformId = platformId;
  Nickname = nickname;
  Tier = std::to_string(tier);
  Trophy = std::to_string(trophy);
  Coins = std::to_string(coins);
  Diamonds = std::to_string(diamonds);
}

bool DungeonBubble::IsEnable() { return TimeHelper::NowTimestamp() >= NextTimestamp; }
void DungeonBubble::ClearAndReset() { NextTimestamp = After(Constants::dungeonBubbleCooltimeHours); }

void SupportPackageLegend1::ClearAndReset() {
  NextTimestamp = After(Constants::supportPackageLegend1CooltimeHours);
}

void WinnerBoost::ClearAndReset() {
  Triggered = 0;
  NextTimestamp = After(Constants::winnerBoostCooltimeHours);
}
void WinnerBoost::Reset() {
  Triggered = 0;
  NextTimestamp = 0;
}

}  // namespace Prefs

void PrefsHelper::ResetPrefs() {
  Prefs::WinnerBoost::Reset();
  Prefs::DungeonBubble::Reset();
  Prefs::TryBattleBoost = 0;
  Prefs::EquipNormalTower = 0;
  Preferences::Save();
}

}  // namespace Viza
