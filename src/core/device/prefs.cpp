#include "core/device/prefs.h"

#include <chrono>

#include "rules/time_helper.h"

namespace Viza {

using namespace std::chrono_literals;

static std::int32_t After(std::chrono::minutes wait) {
  return TimeHelper::ToTimestamp(TimeHelper::UtcNow() + wait);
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
void DungeonBubble::ClearAndReset() { NextTimestamp = After(15min); }

void SupportPackageLegend1::ClearAndReset() { NextTimestamp = After(18h); }

void WinnerBoost::ClearAndReset() {
  Triggered = 0;
  NextTimestamp = After(15min);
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
  Preferences::Save();
}

}  // namespace Viza
