#pragma once
#include <array>
#include <string>
#include <string_view>

#include "rules/battles/battle_types.h"
#include "rules/constants/board.h"
#include "rules/player_types.h"

namespace Viza {

/// The names of all properties that a player has in a battle's room. The session writes them before the
/// battle; in it each client reads them at the other's member.
namespace StringCache {

/// A name that the compiler has put together.
struct Name {
  constexpr Name(std::string_view a, std::string_view b, std::string_view c = {}) {
    for (const std::string_view part : {a, b, c})
      for (const char letter : part) letters[length++] = letter;
  }
  constexpr operator std::string_view() const { return {letters, length}; }
  operator std::string() const { return {letters, length}; }
  char letters[39]{};
  unsigned char length = 0;
};

/// One name for each place, counted from `first`.
template <std::size_t N>
constexpr std::array<Name, N> Numbered(std::string_view before, char first, std::string_view after) {
  return [&]<std::size_t... I>(std::index_sequence<I...>) {
    const char digits[]{static_cast<char>(first + I)...};
    return std::array<Name, N>{Name(before, {digits + I, 1}, after)...};
  }
  (std::make_index_sequence<N>());
}

// ---- Hit points, summon points and what summoning costs
inline constexpr std::string_view HP = "hp", SPMaster = "spMaster", SPMine = "spMine", SCost = "scost",
                                  Combo = "combo", ComboII = "comboii";

// ---- The hand, by slot, and the king
inline constexpr std::size_t kHand = Constants::handVizaCount;
inline constexpr auto handSlotToVizaTypeKeyName = Numbered<kHand>("hand", '0', "_VizaType"),
                      handSlotToClassLevelKeyName = Numbered<kHand>("hand", '0', "_ClassLevel"),
                      handSlotToAcquiredAtKeyName = Numbered<kHand>("hand", '0', "_AcquiredAt"),
                      handSlotToPowerUpKeyName = Numbered<kHand>("hand", '0', "_PowerUp"),
                      handSlotToLimitedKeyName = Numbered<kHand>("hand", '0', "_LimitedId"),
                      handSlotToKillCountKeyName = Numbered<kHand>("hand", '0', "_KillCount"),
                      handSlotToDamageDealtKeyName = Numbered<kHand>("hand", '0', "_DamageDealt"),
                      handSlotToDamageIncreaseRateKeyName = Numbered<kHand>("hand", '0', "_DmgIncRate"),
                      handSlotToCooltimeDecreaseRateKeyName = Numbered<kHand>("hand", '0', "_CoolDecRate");
inline constexpr std::string_view KingTowerTypePropertyKey = "king0_KingType",
                                  KingTowerClassPropertyKey = "king0_ClassLevel",
                                  SkillTriggerPropertyKey = "activeSkillTrigger";

// ---- What the dungeon's store sells
inline constexpr std::string_view BuyWave = "buyWave", BuyList = "buyList", AddSPEarningRate = "addSPERate",
                                  AddCriticalRate = "addCritRate", AddCriticalDamage = "addCritDamage",
                                  TowerDamageIncreaseRate = "towerDmgIncRate",
                                  TowerCooltimeDecreaseRate = "towerCoolDecRate",
                                  KingTowerDamageIncreaseRate = "kingDmgIncRate",
                                  KingTowerSkillCooltimeDecreaseRate = "kingCoolDecRate",
                                  KingTowerAttackRangeIncrease = "kingAtkRangeIncRate",
                                  MonsterMovementDecreaseRate = "monsterMoveDecRate",
                                  MonsterHPDecreaseRate = "monsterHPDecRate";
inline constexpr std::size_t kRows = Constants::vizaFieldRow, kColumns = Constants::vizaFieldColumn;
inline constexpr auto rowToDamageIncreaseRateKeyName = Numbered<kRows>("row", '1', "_DmgIncRate"),
                      rowToCooltimeDecreaseRateKeyName = Numbered<kRows>("row", '1', "_CoolDecRate");
inline constexpr auto columnToDamageIncreaseRateKeyName = Numbered<kColumns>("col", '1', "_DmgIncRate"),
                      columnToCooltimeDecreaseRateKeyName = Numbered<kColumns>("col", '1', "_CoolDecRate");

// ---- What is counted
inline constexpr std::string_view MonsterKillPropertyKey = "monsterKill", BossKillPropertyKey = "bossKill",
                                  NormalTowerSummonedCountPropertyKey = "NormalTowerSummonedCount",
                                  Dot7SummonedCountPropertyKey = "Dot7SummonedCount",
                                  MergeCountPropertyKey = "MergeCount",
                                  PowerUpCountPropertyKey = "PowerUpCount",
                                  ActiveSkillUsagePropertyKey = "skillUseCount";
/// By the number of the BossType, None included.
inline constexpr auto SpecificBossKillPropertyKey = []<std::size_t... I>(std::index_sequence<I...>) {
  return std::array{Name("bossKill_", kValues<BossType>[I].name)...};
}
(std::make_index_sequence<kValues<BossType>.size()>());

// ---- The blender's mode and points
inline constexpr std::string_view BlendMode = "BlendMode", BlendPoint = "BlendPoint";

// ---- Who the player is
inline constexpr std::string_view Ready = "ready", NickName = "nickName", Trophy = "trophy",
                                  WinCount = "winCount", LoseCount = "loseCount", WinStreak = "winStreak",
                                  CriticalDamage = "critical", UserIds = "userIds",
                                  IsOnUsingBoostPropertyKey = "isOnUsingBattleBoost",
                                  IsPassQuorinPropertyKey = "isPassQuorin",
                                  IsSharedGameJoiner = "isSharedGameJoiner", ClanIdKey = "clanId",
                                  ClanNameKey = "clanName", ClanEmblemIndexKey = "clanEmblemIndex",
                                  ClanEmblemColorKey = "clanEmblemColor",
                                  ClanActivePointsKey = "clanActivePoints", CountryCodeKey = "countryCode";
constexpr Name GetAdBuffPropertyKey(AdBuffTypes type) { return {"adBuff_", NameOf(type)}; }

// ---- The cells of a board: what it is, then the digits of row and column
inline constexpr std::string_view Field = "field", Phase = "phase", VizaBuffs = "dbuff", SlotBuffs = "sbuff",
                                  Gimmicks = "gimmick";
constexpr Name CellKey(std::string_view what, int row, int column) {
  const char digits[]{static_cast<char>('0' + row), static_cast<char>('0' + column)};
  return {what, {digits, 2}};
}

}  // namespace StringCache
}  // namespace Viza
