#pragma once
#include <array>
#include <string>
#include <utility>

#include "online/rooms/room_value.h"
#include "rules/battles/told.h"
#include "rules/player_types.h"

namespace Viza {

/// What the result of a battle tells under a name, always as a value of the same type.
template <class T>
struct ResultValue : PropertyName {
  using PropertyName::PropertyName;
  T In(const RoomTable& result, T otherwise = {}) const { return result.Get<T>(*this, std::move(otherwise)); }
  void Set(RoomTable& result, T value) const { result.Set(*this, std::move(value)); }
};

/// The part that a side has in a result. Partners have these parts too, and both in a draw.
enum class ResultSide { Winner, Loser };
inline constexpr std::array kResultSides{ResultSide::Winner, ResultSide::Loser};

/// The same for either side: the name begins with its part, as "winnerTrophy" does.
template <class T>
struct SideValue {
  constexpr explicit SideValue(std::string_view name) : m_values{{{"winner", name}, {"loser", name}}} {}
  constexpr const ResultValue<T>& Of(ResultSide side) const {
    return m_values[static_cast<std::size_t>(side)];
  }

 private:
  std::array<ResultValue<T>, 2> m_values;
};

/// All that the result tells. The client that ends a battle writes it, the services write their own in its
/// place and put right what only the accounts know, and both players read it.
namespace ResultValues {

// ---- The battle
inline constexpr ResultValue<std::string> Mode{"gameMode"};
inline constexpr ResultValue<bool> IsSurrender{"isSurrender"}, IsDraw{"isDraw"},  // both kings fell at once
    IsBattleBoosted{"isBattleBoosted"}, IsSharedGame{"isSharedGame"}, IsUnityEditor{"isUnityEditor"};
inline constexpr ResultValue<int> Wave{"wave"}, Duration{"duration"},  // seconds
    WinningStreak{"winningStreak"};                                    // the winner's, with this battle

// ---- Who a side is, and what it has brought
inline constexpr SideValue<std::string> User{""}, NickName{"NickName"}, ClanId{"clanId"};
inline constexpr SideValue<std::string> King{"King"};            // with its level: "Soul|3"
inline constexpr SideValue<std::string> VizaTypes{"VizaTypes"};  // "Fire|Wind|…"
inline constexpr SideValue<RoomTable> VizaAttrs{"VizaAttrs"};    // by the tower's name: "class", "powerUp"
inline constexpr SideValue<int> Trophy{"Trophy"}, Critical{"Critical"};
inline constexpr SideValue<bool> IsBoosted{"Boosted"};
inline constexpr SideValue<bool> TrophyBonus{"BattleTrophyBonus"}, CoinBonus{"BattleCoinBonus"},
    TicketBonus{"DungeonQuorinTicketBonus"};
inline constexpr std::array kBonuses{std::pair(AdBuffTypes::BattleTrophyBonus, TrophyBonus),
                                     std::pair(AdBuffTypes::BattleCoinBonus, CoinBonus),
                                     std::pair(AdBuffTypes::DungeonQuorinTicketBonus, TicketBonus)};

// ---- How it stood at the end, and what it has done
inline constexpr SideValue<int> HP{"HP"}, SP{"SP"}, SummonCost{"SCost"};
inline constexpr SideValue<bool> IsInactive{"Inactive"};
inline constexpr SideValue<std::int64_t> MaxDPS{"MaxDPS"};
inline constexpr SideValue<int> MonsterKills{"MonsterKill"}, BossKills{"BossKill"},
    SkillUses{"SkillUseCount"}, Merges{"MergeCount"}, Dot7Summons{"Dot7SummonedCount"},
    Summons{"NormalTowerSummonedCount"}, PowerUps{"PowerUpCount"};
inline constexpr SideValue<RoomTable> BossKillsByName{"BossKillTarget"};

// ---- What only the services tell
inline constexpr SideValue<int> WaveWith{"Wave"};  // how far the battle has come with this side
inline constexpr SideValue<bool> IsVoid{"Void"},   // it changes nothing for this side
    IsUnpaid{"Unpaid"};                            // nobody has paid for its prize

}  // namespace ResultValues

}  // namespace Viza
