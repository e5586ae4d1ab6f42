#pragma once
#include <array>
#include <string>
#include <utility>

#include "online/rooms/room_value.h"
#include "rules/battles/property_key.h"
#include "rules/player_types.h"

namespace Viza {

/// A named value of a battle's result, with its type.
template <class T>
struct ResultValue : PropertyName {
  using PropertyName::PropertyName;
  T GetFrom(const RoomTable& result, T defaultValue = {}) const {
    return result.Get<T>(*this, std::move(defaultValue));
  }
  void Set(RoomTable& result, T value) const { result.Set(*this, std::move(value)); }
};

/// The two sides of a result. Partners and the players of a draw are called winner and loser too.
enum class ResultSide { Winner, Loser };
inline constexpr std::array kResultSides{ResultSide::Winner, ResultSide::Loser};

/// A value that exists for both sides. Its name starts with the side, as in "winnerTrophy".
template <class T>
struct SideValue {
  constexpr explicit SideValue(std::string_view name) : m_values{{{"winner", name}, {"loser", name}}} {}
  constexpr const ResultValue<T>& Of(ResultSide side) const {
    return m_values[static_cast<std::size_t>(side)];
  }

 private:
  std::array<ResultValue<T>, 2> m_values;
};

/// All values of a battle's result. The client that ends the battle writes a first version, which the server
/// replaces with its own.
namespace ResultValues {

// ---- The battle
inline constexpr ResultValue<std::string> Mode{"gameMode"};
// `DrawFlag`: a duel has ended in a draw, because both kings have fallen.
inline constexpr ResultValue<bool> SurrenderFlag{"isSurrender"}, DrawFlag{"isDraw"},
    BattleBoostedFlag{"isBattleBoosted"}, SharedGameFlag{"isSharedGame"}, UnityEditorFlag{"isUnityEditor"};
// `Duration` in seconds. `WinningStreak` is the winner's, including this battle.
inline constexpr ResultValue<int> Wave{"wave"}, Duration{"duration"}, WinningStreak{"winningStreak"};

// ---- The players and what they brought
inline constexpr SideValue<std::string> User{""}, NickName{"NickName"}, ClanId{"clanId"};
inline constexpr SideValue<std::string> King{"King"};            // the king's type and level: "Soul|3"
inline constexpr SideValue<std::string> VizaTypes{"VizaTypes"};  // "Fire|Wind|…"
inline constexpr SideValue<RoomTable> VizaAttrs{"VizaAttrs"};    // per tower: its "class" and "powerUp"
inline constexpr SideValue<int> Trophy{"Trophy"}, CriticalDamage{"Critical"};
inline constexpr SideValue<bool> BoostedFlag{"Boosted"};
inline constexpr SideValue<bool> TrophyBonusFlag{"BattleTrophyBonus"}, CoinBonusFlag{"BattleCoinBonus"},
    TicketBonusFlag{"DungeonQuorinTicketBonus"};
inline constexpr std::array kBonusFlags{std::pair(AdBuffTypes::BattleTrophyBonus, TrophyBonusFlag),
                                        std::pair(AdBuffTypes::BattleCoinBonus, CoinBonusFlag),
                                        std::pair(AdBuffTypes::DungeonQuorinTicketBonus, TicketBonusFlag)};

// ---- The sides at the end of the battle
inline constexpr SideValue<int> HP{"HP"}, SP{"SP"}, SummonCost{"SCost"};
inline constexpr SideValue<bool> InactiveFlag{"Inactive"};
inline constexpr SideValue<std::int64_t> MaxDPS{"MaxDPS"};
inline constexpr SideValue<int> MonsterKills{"MonsterKill"}, BossKills{"BossKill"},
    SkillUses{"SkillUseCount"}, Merges{"MergeCount"}, Dot7Summons{"Dot7SummonedCount"},
    Summons{"NormalTowerSummonedCount"}, PowerUps{"PowerUpCount"};
inline constexpr SideValue<RoomTable> BossKillsByName{"BossKillTarget"};

// ---- Values that only the server adds
inline constexpr SideValue<int> CountedWave{"Wave"};  // the last wave that counts for this side
// `VoidFlag`: the battle doesn't count for this side. `NoMirrorPrizeFlag`: the player gets no prize for a
// mirror game, because they paid no ticket or got it back.
inline constexpr SideValue<bool> VoidFlag{"Void"}, NoMirrorPrizeFlag{"Unpaid"};

}  // namespace ResultValues

}  // namespace Viza
