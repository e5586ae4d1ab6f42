/*
 * Works out where a player stands in an attendance calendar and how its days and rewards are
 * shown. The position consists of attendanceId and dayIndex, the index of the next day to claim,
 * while nextRefreshTimestamp tells whether today's claim has been made. FixCalendarPosition moves
 * a position that the bundle no longer covers, and GetAttendancenState relies on a dayIndex that
 * fits the given calendar.
 */
#include "records/quests/attendance_helper.h"

#include <algorithm>

#include "records/player_records.h"
#include "rules/rewards/reward_type.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"
#include "rules/towers/rarity_rule.h"

namespace Viza::AttendanceHelper {

namespace {

// A tower's tier follows from its rarity. Ids that aren't among the shop's vizaRewards are Normal.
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

// If the player is at dayIndex 10 and the calendar now has 7 rewards, they move to index 0 of the
// calendar in nextAttendanceId.
void FixCalendarPosition(PlayerAttendance& player, const AttendanceBundle& bundle) {
  const Attendance* calendar = bundle.AttendanceMap().Find(player.attendanceId);
  if (calendar && player.dayIndex < std::ssize(calendar->rewardIds)) return;
  const auto normalCalendar =
      std::ranges::find(bundle.attendances, AttendanceType::Normal, &Attendance::type);
  // With neither the player's calendar nor a normal one, the position stays as it is. This also
  // ensures that normalCalendar can be dereferenced below.
  if (!calendar && normalCalendar == bundle.attendances.end()) return;
  // Must come before attendanceId is overwritten.
  player.prevAttendanceId = player.attendanceId;
  player.attendanceId = calendar ? calendar->nextAttendanceId : normalCalendar->id;
  player.dayIndex = 0;
}

// At the exact second of nextRefreshTimestamp, the new day has begun and the reward is open again.
bool IsPlayerAttendancedToday(const PlayerAttendance& player, int now) {
  return now < player.nextRefreshTimestamp;
}
// The player's attendanceId isn't compared, so the caller must pass the calendar that dayIndex
// refers to. With 7 days and dayIndex 3, an unclaimed day 4 is ReceiveAvailable and day 5 is
// NextReceiveDay. If today's reward is claimed, day 3 was today's, so days 1 to 3 are Received and
// day 4 is NextReceiveDay.
AttendancenState GetAttendancenState(const Attendance& attendance, int day, const PlayerAttendance& player,
                                     int now) {
  const int index = day - 1;
  const int count = static_cast<int>(attendance.rewardIds.size());
  if (index >= count) return AttendancenState::None;

  const bool isClaimedToday = IsPlayerAttendancedToday(player, now);
  int today = player.dayIndex;
  // After a claim, dayIndex is already the next day's; after the last day, it is 0.
  if (isClaimedToday) today = today == 0 ? count - 1 : today - 1;

  if (index < today) return AttendancenState::Received;
  if (index == today) return isClaimedToday ? AttendancenState::Received : AttendancenState::ReceiveAvailable;
  return index == today + 1 ? AttendancenState::NextReceiveDay : AttendancenState::NotYet;
}
// The reward's type decides the tier, except for towers, whose rarity has to be looked up. Unknown
// ids and types that aren't listed are Normal.
AttendanceItemTier GetAttendanceItemTier(int rewardId, const Shop& shop) {
  const auto found = shop.all.find(rewardId);
  if (found == shop.all.end()) return AttendanceItemTier::Normal;
  const RewardItem* reward = found->second;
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
}  // namespace Viza::AttendanceHelper
