#include "core/device/prefs.h"

#include <algorithm>

#include "core/device/signed_in_player.h"
#include "rules/time_helper.h"

namespace Viza {

static constexpr std::int32_t HoursToSeconds(double hours) {
  return static_cast<std::int32_t>(hours * 3'600);
}
static std::int32_t HoursFromNow(double hours) { return TimeHelper::NowTimestamp() + HoursToSeconds(hours); }

static std::int32_t RemainingSeconds(double hours, std::int32_t end) {
  const std::int32_t left = std::max(end - TimeHelper::NowTimestamp(), 0);
  return left > HoursToSeconds(hours) ? 0 : left;
}

static std::string AccountKey(std::string_view key, std::string_view playFabId) {
  return std::string(key) + " " + std::string(playFabId);
}
AccountPreference::operator std::int32_t() const {
  return Preferences::GetInt(AccountKey(key, *signedInPlayFabId));
}
void AccountPreference::operator=(std::int32_t value) const {
  Preferences::SetInt(AccountKey(key, *signedInPlayFabId), value);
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

bool DungeonBubble::IsEnable() {
  return RemainingSeconds(Constants::dungeonBubbleCooltimeHours, NextTimestamp) == 0;
}
void DungeonBubble::ClearAndReset() { NextTimestamp = HoursFromNow(Constants::dungeonBubbleCooltimeHours); }

void SupportPackageLegend1::ClearAndReset() {
  NextTimestamp = HoursFromNow(Constants::supportPackageLegend1CooltimeHours);
}
std::int32_t SupportPackageLegend1::SecondsLeft() {
  return RemainingSeconds(Constants::supportPackageLegend1CooltimeHours, NextTimestamp);
}

void WinnerBoost::ClearAndReset() {
  Triggered = 0;
  NextTimestamp = HoursFromNow(Constants::winnerBoostCooltimeHours);
}
std::int32_t WinnerBoost::SecondsLeft() {
  return RemainingSeconds(Constants::winnerBoostCooltimeHours, NextTimestamp);
}
void WinnerBoost::Reset() {
  Triggered = 0;
  NextTimestamp = 0;
}

}  // namespace Prefs

void PrefsHelper::ResetPrefs() {
  Prefs::WinnerBoost::Reset();
  Prefs::DungeonBubble::Reset();
  Prefs::SeenSupportDealActivatedAt = 0;
  Prefs::TryBattleBoost = 0;
  Prefs::EquipNormalTower = 0;
  Preferences::Save();
}

}  // namespace Viza
