#include "rules/quests/attendance_helper.h"

#include <algorithm>

#include "core/text/time_helper.h"
#include "playerdata/player_data.h"
#include "rules/title_data.h"
#include "rules/towers/rarity_rule.h"
#include "texts/texts.h"

namespace Viza::AttendanceHelper {

namespace {

AttendanceItemTier TierOfTower(const Shop& shop, int rewardId) {
  const auto reward = std::ranges::find(shop.vizaRewards, rewardId, &VizaReward::id);
  if (reward == shop.vizaRewards.end()) return AttendanceItemTier::Normal;
  switch (RarityRule::GetRarity(reward->vizaType)) {
    case Rarity::Rare:
      return AttendanceItemTier::Yellow;
    case Rarity::Epic:
      return AttendanceItemTier::Purple;
    case Rarity::Legend:
      return AttendanceItemTier::Legendary;
    default:
      return AttendanceItemTier::Normal;
  }
}

}  // namespace

bool IsPlayerAttendancedToday(const PlayerAttendance& player, int now) {
  return now < player.nextRefreshTimestamp;
}
bool IsPlayerAttendancedToday() {
  return IsPlayerAttendancedToday(PlayerData::instance().attendance, TimeHelper::NowTimestamp());
}

AttendancenState GetAttendancenState(const Attendance& attendance, int day, const PlayerAttendance& player,
                                     int now) {
  const int index = day - 1;
  const int count = static_cast<int>(attendance.rewardIds.size());
  if (index >= count) return AttendancenState::None;

  const bool isTakenToday = IsPlayerAttendancedToday(player, now);
  int today = player.dayIndex;
  // The index has moved on already, from the last day to the first.
  if (isTakenToday) today = today == 0 ? count - 1 : today - 1;

  if (index < today) return AttendancenState::Received;
  if (index == today) return isTakenToday ? AttendancenState::Received : AttendancenState::ReceiveAvailable;
  return index == today + 1 ? AttendancenState::NextReceiveDay : AttendancenState::NotYet;
}
AttendancenState GetAttendancenState(const Attendance& attendance, int day) {
  return GetAttendancenState(attendance, day, PlayerData::instance().attendance, TimeHelper::NowTimestamp());
}

std::string_view GetAttendanceTitle() {
  const PlayerAttendance& player = PlayerData::instance().attendance;
  const auto& calendars = TitleData::instance().attendanceBundle().AttendanceMap();
  const Attendance* calendar = calendars.Find(player.attendanceId);
  if (!calendar) return Texts::attendanceEvent();
  // With its last reward taken today, the calendar before is still the one that is shown.
  if (player.dayIndex == 0 && IsPlayerAttendancedToday())
    if (const Attendance* previous = calendars.Find(player.prevAttendanceId)) calendar = previous;
  return Texts::attendanceTypes.Contains(calendar->type) ? Texts::attendanceTypes[calendar->type]
                                                         : Texts::attendanceEvent();
}

AttendanceItemTier GetAttendanceItemTier(int rewardId, const Shop& shop) {
  const RewardItem* reward = shop.Find(rewardId);
  if (!reward) return AttendanceItemTier::Normal;
  switch (reward->type) {
    case RewardType::Viza:
    case RewardType::Tower:
      return TierOfTower(shop, rewardId);
    case RewardType::EpicChest:
    case RewardType::CommonKingTowerChest:
    case RewardType::PlatinumTicket:
      return AttendanceItemTier::Purple;
    case RewardType::KingTower:
    case RewardType::RareChest:
      return AttendanceItemTier::Yellow;
    case RewardType::LegendChest:
    case RewardType::LegendaryDarkChest:
    case RewardType::LegendaryDragonChest:
    case RewardType::LegendaryLightChest:
    case RewardType::SpecialChest:
      return AttendanceItemTier::Legendary;
    default:
      return AttendanceItemTier::Normal;
  }
}
AttendanceItemTier GetAttendanceItemTier(int rewardId) {
  return GetAttendanceItemTier(rewardId, TitleData::instance().shop());
}

}  // namespace Viza::AttendanceHelper
