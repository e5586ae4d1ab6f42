#include "records/leaderboard_requests.h"

#include <cstdio>
#include <initializer_list>

#include "engine/string_utils.h"

namespace Viza {

namespace {

constexpr int kFirstBoostPercent = 50;  // percent, before the player's first result in the daily league

bool IsTrue(std::string_view text) { return EqualsIgnoreCase(text, "true"); }

std::string FormatRow(std::initializer_list<std::string> words) {
  std::string line = "lp";
  for (const std::string& word : words) line += " " + word;
  return line;
}

}  // namespace

bool LeaderboardPlayer::me() const { return IsTrue(is_player); }
bool LeaderboardPlayer::quorinPass() const { return IsTrue(purchased); }

std::string LeaderboardPlayer::ToString() const {
  return FormatRow({std::to_string(position), std::to_string(point), name, country, purchased, is_player,
                    std::to_string(registered_time)});
}

std::string LeaderboardClan::ToString() const {
  return FormatRow({std::to_string(position), name, std::to_string(emblemIndex), emblemColor,
                    std::to_string(registeredTime)});
}

/// Reads a time such as "2026-02-03 14:05:00". Returns the current time if the text is invalid.
static DateTime ParseTimeOrNow(const std::string& text) {
  int year = 0, hour = 0, minute = 0, second = 0;
  unsigned month = 0, day = 0;
  const int read =
      std::sscanf(text.c_str(), "%4d-%2u-%2u %2d:%2d:%2d", &year, &month, &day, &hour, &minute, &second);
  const std::chrono::year_month_day date{std::chrono::year(year), std::chrono::month(month),
                                         std::chrono::day(day)};
  if (read != 6 || !date.ok()) return TimeHelper::UtcNow();
  return std::chrono::sys_days(date) + std::chrono::hours(hour) + std::chrono::minutes(minute) +
         std::chrono::seconds(second);
}

/// Whether the group's period has ended. Also true if the period begins in the future, because a wrong clock
/// caused that.
bool PlayerData_Leaderboard::IsEnd() const {
  const DateTime now = TimeHelper::UtcNow();
  return GetEndTime() <= now || ParseTimeOrNow(start_time) > now;
}
DateTime PlayerData_Leaderboard::GetEndTime() const { return ParseTimeOrNow(end_time); }

int PlayerData_BattleArena::GetBoostValue() const { return IsFirst() ? kFirstBoostPercent : boost_value; }

int PlayerData_BattleArena::CalcualteBoostReward(int amount) const {
  return amount * (GetBoostValue() + 100) / 100;
}

LeaderboardPlayer WeeklyDungeonLeaderboardRow::GetLeaderboardPlayer() const {
  return {.position = position,
          .point = point,
          .name = name,
          .country = country,
          .purchased = purchased,
          .is_player = is_player,
          .registered_time = registered_time,
          .playfab_id = playfab_id,
          .clanName = clan_name,
          .weekly_point = weekly_point};
}

}  // namespace Viza
