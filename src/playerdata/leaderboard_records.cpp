#include "playerdata/leaderboard_records.h"

#include <initializer_list>

namespace Viza {

namespace {

constexpr int kFirstBoost = 50;  // percent, before the player has a rank

bool IsTrue(std::string text) {
  for (char& c : text)
    if (c >= 'A' && c <= 'Z') c = static_cast<char>(c + 'a' - 'A');
  return text == "true";
}

std::string Line(std::initializer_list<std::string> words) {
  std::string line = "lp";
  for (const std::string& word : words) line += " " + word;
  return line;
}

}  // namespace

bool LeaderboardPlayer::me() const { return IsTrue(is_player); }
bool LeaderboardPlayer::quorinPass() const { return IsTrue(purchased); }

std::string LeaderboardPlayer::ToString() const {
  return Line({std::to_string(position), std::to_string(point), name, country, purchased, is_player,
               std::to_string(registered_time)});
}

std::string LeaderboardClan::ToString() const {
  return Line({std::to_string(position), name, std::to_string(emblemIndex), emblemColor,
               std::to_string(registeredTime)});
}

int PlayerData_BattleArena::GetBoostValue() const { return IsFirst() ? kFirstBoost : boost_value; }

int PlayerData_BattleArena::CalcualteBoostReward(int amount) const {
  return amount * (GetBoostValue() + 100) / 100;
}

}  // namespace Viza
