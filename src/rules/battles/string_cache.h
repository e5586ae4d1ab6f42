#pragma once
#include "online/rooms/room_messages.h"
#include "rules/battles/battle_types.h"
#include "rules/battles/property_key.h"
#include "rules/constants/battle.h"
#include "rules/player_types.h"

namespace Viza {

/// The properties of a room and its members, with type, writer and start value. Clients share the state of a
/// battle through them. Add new properties here and in property_info.cpp.
namespace StringCache {

using enum Writer;
using enum Handshake;

// ==== Properties of a member

inline constexpr std::size_t kHandSize = Constants::handVizaCount;
inline constexpr std::size_t kRowCount = Constants::vizaFieldRow, kColumnCount = Constants::vizaFieldColumn;

// ---- Hit points, summon points, the cost of summoning, and combos
inline constexpr PropertyKey<int> HP{"hp", ByMaster, AwaitStartValue, Constants::initialPlayerHP},
    SPMaster{"spMaster", ByMaster, AwaitStartValue},
    SPMine{"spMine", ByMember, AwaitStartValue, Constants::initialPlayerSP, {.min = -Constants::MaxSP}},
    SCost{"scost", ByMember, AwaitStartValue, Constants::initialSummonCost, {.max = 100'000}},
    Combo{"combo", ByMember, AwaitStartValue, Constants::initialCombo, {.max = 1'000'000}},
    ComboII{"comboii", ByMember, AwaitStartValue, Constants::initialComboII, {.max = 1'000'000}};

// ---- The hand, by slot, and the king
inline constexpr auto handSlotToVizaTypeKeyName = MakeNumberedKeys<kHandSize>(
    "hand", '0', PropertyKey<int>{"_VizaType", ByMemberBeforeBattleCorrected, AwaitAnyValue});
inline constexpr auto handSlotToClassLevelKeyName = MakeNumberedKeys<kHandSize>(
    "hand", '0',
    PropertyKey<int>{"_ClassLevel", ByMemberBeforeBattleCorrected, AwaitAnyValue, 0, {.max = 100}});
inline constexpr auto handSlotToLimitedKeyName = MakeNumberedKeys<kHandSize>(
    "hand", '0', PropertyKey<int>{"_LimitedId", ByMemberBeforeBattleCorrected, AwaitAnyValue});
inline constexpr auto handSlotToAcquiredAtKeyName =
    MakeNumberedKeys<kHandSize>("hand", '0', PropertyKey<int>{"_AcquiredAt", ByMemberBeforeBattle});
inline constexpr auto handSlotToPowerUpKeyName = MakeNumberedKeys<kHandSize>(
    "hand", '0',
    PropertyKey<int>{"_PowerUp", ByMember, AwaitAnyValue, 0, {.max = Constants::maxVizaUpgradeLevel}});
inline constexpr auto handSlotToKillCountKeyName =
    MakeNumberedKeys<kHandSize>("hand", '0', PropertyKey<int>{"_KillCount", ByMaster, AwaitRemoval});
inline constexpr auto handSlotToDamageDealtKeyName = MakeNumberedKeys<kHandSize>(
    "hand", '0', PropertyKey<std::int64_t>{"_DamageDealt", ByMaster, AwaitRemoval});
inline constexpr PropertyKey<int> KingTowerTypePropertyKey{"king0_KingType", ByMemberBeforeBattleCorrected,
                                                           AwaitAnyValue},
    KingTowerClassPropertyKey{
        "king0_ClassLevel", ByMemberBeforeBattleCorrected, AwaitAnyValue, 0, {.max = 100}};
inline constexpr PropertyKey<RoomValues> SkillTriggerPropertyKey{"activeSkillTrigger", ByMember,
                                                                 AwaitRemoval};

// ---- Purchases in the dungeon's store, and their effects. Rates are fractions.
inline constexpr PropertyKey<int> BuyWave{"buyWave", ByMember, AwaitRemoval, Constants::initialBuyWave},
    AddCriticalDamage{"addCritDamage", ByMember, AwaitRemoval, 0, {.max = 1'000'000}};
inline constexpr PropertyKey<std::string> BuyList{"buyList", ByMember, AwaitRemoval};
inline constexpr PropertyKey<float> AddSPEarningRate{"addSPERate", ByMember, AwaitRemoval},
    AddCriticalRate{"addCritRate", ByMember, AwaitRemoval},
    TowerDamageIncreaseRate{"towerDmgIncRate", ByMember, AwaitRemoval},
    TowerCooltimeDecreaseRate{"towerCoolDecRate", ByMember, AwaitRemoval},
    KingTowerDamageIncreaseRate{"kingDmgIncRate", ByMember, AwaitRemoval},
    KingTowerSkillCooltimeDecreaseRate{"kingCoolDecRate", ByMember, AwaitRemoval},
    KingTowerAttackRangeIncrease{"kingAtkRangeIncRate", ByMember, AwaitRemoval},
    MonsterMovementDecreaseRate{"monsterMoveDecRate", ByMember, AwaitRemoval},
    MonsterHPDecreaseRate{"monsterHPDecRate", ByMember, AwaitRemoval};
inline constexpr PropertyKey<float> kDamageIncreaseRateSuffix{"_DmgIncRate", ByMember, AwaitRemoval},
    kCooldownDecreaseRateSuffix{"_CoolDecRate", ByMember, AwaitRemoval};
inline constexpr auto handSlotToDamageIncreaseRateKeyName =
                          MakeNumberedKeys<kHandSize>("hand", '0', kDamageIncreaseRateSuffix),
                      handSlotToCooltimeDecreaseRateKeyName =
                          MakeNumberedKeys<kHandSize>("hand", '0', kCooldownDecreaseRateSuffix);
inline constexpr auto rowToDamageIncreaseRateKeyName =
                          MakeNumberedKeys<kRowCount>("row", '1', kDamageIncreaseRateSuffix),
                      rowToCooltimeDecreaseRateKeyName =
                          MakeNumberedKeys<kRowCount>("row", '1', kCooldownDecreaseRateSuffix);
inline constexpr auto columnToDamageIncreaseRateKeyName =
                          MakeNumberedKeys<kColumnCount>("col", '1', kDamageIncreaseRateSuffix),
                      columnToCooltimeDecreaseRateKeyName =
                          MakeNumberedKeys<kColumnCount>("col", '1', kCooldownDecreaseRateSuffix);

// ---- Counters
inline constexpr PropertyKey<int> MonsterKillPropertyKey{"monsterKill", ByMaster, RemoveOldValue},
    BossKillPropertyKey{"bossKill", ByMaster, RemoveOldValue},
    NormalTowerSummonedCountPropertyKey{"NormalTowerSummonedCount", ByMember, RemoveOldValue},
    Dot7SummonedCountPropertyKey{"Dot7SummonedCount", ByMember, RemoveOldValue},
    MergeCountPropertyKey{"MergeCount", ByMember, RemoveOldValue},
    PowerUpCountPropertyKey{"PowerUpCount", ByMember, RemoveOldValue},
    ActiveSkillUsagePropertyKey{"skillUseCount", ByMember, RemoveOldValue};
/// Indexed by BossType, including None.
inline constexpr auto SpecificBossKillPropertyKey =
    MakeNamedKeys<BossType>(PropertyKey<int>{"bossKill_", ByMaster, RemoveOldValue});
/// Published at the start, but never changed.
inline constexpr std::array kUnusedKeys{PropertyKey<int>{"winnerMonsterKill", ByMember, RemoveOldValue},
                                        PropertyKey<int>{"loserMonsterKill", ByMember, RemoveOldValue},
                                        PropertyKey<int>{"winnerBossKill", ByMember, RemoveOldValue},
                                        PropertyKey<int>{"loserBossKill", ByMember, RemoveOldValue},
                                        PropertyKey<int>{"winnerSkillUseCount", ByMember, RemoveOldValue},
                                        PropertyKey<int>{"loserSkillUseCount", ByMember, RemoveOldValue}};

// ---- The mode and points of Blender dice
inline constexpr PropertyKey<int> BlendMode{"BlendMode", ByMember, ResetToStart},
    BlendPoint{"BlendPoint", ByMember, ResetToStart};

// ---- The player's data
inline constexpr PropertyKey<std::string> NickName{"nickName", ByMemberBeforeBattleCorrected, AwaitAnyValue};
inline constexpr PropertyKey<int> Trophy{"trophy", ByMemberBeforeBattleCorrected, AwaitAnyValue},
    WinCount{"winCount", ByMemberBeforeBattleCorrected, AwaitAnyValue},
    LoseCount{"loseCount", ByMemberBeforeBattleCorrected, AwaitAnyValue},
    WinStreak{"winStreak", ByMemberBeforeBattleCorrected, AwaitAnyValue},
    CriticalDamage{"critical", ByMemberBeforeBattleCorrected, AwaitAnyValue, 0, {.max = 1'000'000}};
// The member's own id, and the other player's.
inline constexpr PropertyKey<RoomTexts> UserIds{"userIds", ByMemberBeforeBattle, AwaitAnyValue};
inline constexpr PropertyKey<int> IsOnUsingBoostPropertyKey{"isOnUsingBattleBoost", ByMemberBeforeBattle,
                                                            RemoveOldValue},
    IsPassQuorinPropertyKey{"isPassQuorin", ByMemberBeforeBattleCorrected, RemoveOldValue},
    IsSharedGameJoiner{"isSharedGameJoiner", ByMemberBeforeBattle, RemoveOldValue};
inline constexpr PropertyKey<std::string> ClanIdKey{"clanId", ByMemberBeforeBattleCorrected, RemoveOldValue},
    ClanNameKey{"clanName", ByMemberBeforeBattleCorrected, RemoveOldValue},
    ClanEmblemColorKey{"clanEmblemColor", ByMemberBeforeBattleCorrected, RemoveOldValue};
inline constexpr PropertyKey<int> ClanEmblemIndexKey{"clanEmblemIndex", ByMemberBeforeBattleCorrected,
                                                     RemoveOldValue},
    ClanActivePointsKey{"clanActivePoints", ByMemberBeforeBattleCorrected, RemoveOldValue};
inline constexpr PropertyKey<std::string> CountryCodeKey{"countryCode", ByMemberBeforeBattleCorrected,
                                                         RemoveOldValue};
inline constexpr auto kAdBuffKeys =
    MakeNamedKeys<AdBuffTypes>(PropertyKey<int>{"adBuff_", ByMemberBeforeBattle, RemoveOldValue});
constexpr const PropertyKey<int>& GetAdBuffPropertyKey(AdBuffTypes type) {
  return kAdBuffKeys[static_cast<std::size_t>(type)];
}

// ---- The cells of a board. The name is followed by the digits of row and column.
inline constexpr PropertyKey<RoomValues> Field{"field", ByMemberAndMaster, AwaitAbsence},
    Phase{"phase", ByMaster, AwaitAbsence}, VizaBuffs{"dbuff", ByMaster, AwaitAbsence},
    SlotBuffs{"sbuff", ByMaster, AwaitAbsence}, Gimmicks{"gimmick", ByMemberAndMaster, AwaitAbsence},
    kCellKeys[]{Field, Phase, VizaBuffs, SlotBuffs, Gimmicks};
constexpr PropertyName MakeCellKey(std::string_view prefix, int row, int column) {
  const char digits[]{static_cast<char>('0' + row), static_cast<char>('0' + column)};
  return {prefix, {digits, 2}};
}

// ---- Progress of the handshake, and connection quality
inline constexpr PropertyKey<std::string> InitLevel{"initLevel", ByMember};  // see handshake.h
// 1 once the battle's scene is loaded.
inline constexpr PropertyKey<int> Ready{kBattleLoadedKey, ByMember, AwaitStartValue};
// "rtt": the round-trip time. "stt": when it was reported. Both are in milliseconds.
inline constexpr PropertyKey<RoomTable> Ping{"ping", ByMember};
// 1 if the member's client stalled the battle while it was the master.
inline constexpr PropertyKey<int> StalledBattleKey{"heldUp", ByServer};

// ==== Properties of the room

inline constexpr PropertyKey<std::string> GameStateKey{"gsi", ByMaster};  // a GameStateInfo as JSON
inline constexpr PropertyKey<RoomTable> PauseKey{"pause", ByMember}, ResultKey{"result", ByMember};
// A MirrorModeDeckInfo as JSON.
inline constexpr PropertyKey<std::string> MirrorDeckKey{"gmi", ByRoomCreator};
inline constexpr PropertyKey<std::string> MasterSceneKey{kMasterSceneKey, ByMaster};
// Whether all members have loaded the battle.
inline constexpr PropertyKey<bool> BattleStartedKey{kBattleStartedKey, ByServer};
inline constexpr PropertyKey<std::string> RoomNameKey{kRoomNameKey, ByServer};
inline constexpr PropertyKey<int> InstallationUniqueIdKey{"installationKey", ByMember};

}  // namespace StringCache
}  // namespace Viza
