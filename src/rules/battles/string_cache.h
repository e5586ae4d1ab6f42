#pragma once
#include "online/rooms/room_messages.h"
#include "rules/battles/battle_types.h"
#include "rules/battles/property_key.h"
#include "rules/constants/battle.h"
#include "rules/player_types.h"

namespace Viza {

/// The properties of a room and its members, with type, writer and start value. Clients share the state of a
/// battle through them. Add new properties here and in told_rows.cpp.
namespace StringCache {

using enum Writer;
using enum Handshake;

// ==== Properties of a member

inline constexpr std::size_t kHand = Constants::handVizaCount;
inline constexpr std::size_t kRows = Constants::vizaFieldRow, kColumns = Constants::vizaFieldColumn;

// ---- Hit points, summon points, the cost of summoning, and combos
inline constexpr PropertyKey<int> HP{"hp", Master, AwaitedStart, Constants::initialPlayerHP},
    SPMaster{"spMaster", Master, AwaitedStart},
    SPMine{"spMine", Own, AwaitedStart, Constants::initialPlayerSP, {.least = -Constants::MaxSP}},
    SCost{"scost", Own, AwaitedStart, Constants::initialSummonCost, {.most = 100'000}},
    Combo{"combo", Own, AwaitedStart, Constants::initialCombo, {.most = 1'000'000}},
    ComboII{"comboii", Own, AwaitedStart, Constants::initialComboII, {.most = 1'000'000}};

// ---- The hand, by slot, and the king
inline constexpr auto handSlotToVizaTypeKeyName =
    Numbered<kHand>("hand", '0', PropertyKey<int>{"_VizaType", Account, AwaitedAny});
inline constexpr auto handSlotToClassLevelKeyName =
    Numbered<kHand>("hand", '0', PropertyKey<int>{"_ClassLevel", Account, AwaitedAny, 0, {.most = 100}});
inline constexpr auto handSlotToLimitedKeyName =
    Numbered<kHand>("hand", '0', PropertyKey<int>{"_LimitedId", Account, AwaitedAny});
inline constexpr auto handSlotToAcquiredAtKeyName =
    Numbered<kHand>("hand", '0', PropertyKey<int>{"_AcquiredAt", Start});
inline constexpr auto handSlotToPowerUpKeyName = Numbered<kHand>(
    "hand", '0', PropertyKey<int>{"_PowerUp", Own, AwaitedAny, 0, {.most = Constants::maxVizaUpgradeLevel}});
inline constexpr auto handSlotToKillCountKeyName =
    Numbered<kHand>("hand", '0', PropertyKey<int>{"_KillCount", Master, Awaited});
inline constexpr auto handSlotToDamageDealtKeyName =
    Numbered<kHand>("hand", '0', PropertyKey<std::int64_t>{"_DamageDealt", Master, Awaited});
inline constexpr PropertyKey<int> KingTowerTypePropertyKey{"king0_KingType", Account, AwaitedAny},
    KingTowerClassPropertyKey{"king0_ClassLevel", Account, AwaitedAny, 0, {.most = 100}};
inline constexpr PropertyKey<RoomValues> SkillTriggerPropertyKey{"activeSkillTrigger", Own, Awaited};

// ---- Purchases in the dungeon's store, and their effects. Rates are fractions.
inline constexpr PropertyKey<int> BuyWave{"buyWave", Own, Awaited, Constants::initialBuyWave},
    AddCriticalDamage{"addCritDamage", Own, Awaited, 0, {.most = 1'000'000}};
inline constexpr PropertyKey<std::string> BuyList{"buyList", Own, Awaited};
inline constexpr PropertyKey<float> AddSPEarningRate{"addSPERate", Own, Awaited},
    AddCriticalRate{"addCritRate", Own, Awaited}, TowerDamageIncreaseRate{"towerDmgIncRate", Own, Awaited},
    TowerCooltimeDecreaseRate{"towerCoolDecRate", Own, Awaited},
    KingTowerDamageIncreaseRate{"kingDmgIncRate", Own, Awaited},
    KingTowerSkillCooltimeDecreaseRate{"kingCoolDecRate", Own, Awaited},
    KingTowerAttackRangeIncrease{"kingAtkRangeIncRate", Own, Awaited},
    MonsterMovementDecreaseRate{"monsterMoveDecRate", Own, Awaited},
    MonsterHPDecreaseRate{"monsterHPDecRate", Own, Awaited};
inline constexpr PropertyKey<float> kDamageRate{"_DmgIncRate", Own, Awaited},
    kCoolRate{"_CoolDecRate", Own, Awaited};
inline constexpr auto handSlotToDamageIncreaseRateKeyName = Numbered<kHand>("hand", '0', kDamageRate),
                      handSlotToCooltimeDecreaseRateKeyName = Numbered<kHand>("hand", '0', kCoolRate);
inline constexpr auto rowToDamageIncreaseRateKeyName = Numbered<kRows>("row", '1', kDamageRate),
                      rowToCooltimeDecreaseRateKeyName = Numbered<kRows>("row", '1', kCoolRate);
inline constexpr auto columnToDamageIncreaseRateKeyName = Numbered<kColumns>("col", '1', kDamageRate),
                      columnToCooltimeDecreaseRateKeyName = Numbered<kColumns>("col", '1', kCoolRate);

// ---- Counters
inline constexpr PropertyKey<int> MonsterKillPropertyKey{"monsterKill", Master, Removed},
    BossKillPropertyKey{"bossKill", Master, Removed},
    NormalTowerSummonedCountPropertyKey{"NormalTowerSummonedCount", Own, Removed},
    Dot7SummonedCountPropertyKey{"Dot7SummonedCount", Own, Removed},
    MergeCountPropertyKey{"MergeCount", Own, Removed}, PowerUpCountPropertyKey{"PowerUpCount", Own, Removed},
    ActiveSkillUsagePropertyKey{"skillUseCount", Own, Removed};
/// Indexed by BossType, including None.
inline constexpr auto SpecificBossKillPropertyKey =
    Named<BossType>(PropertyKey<int>{"bossKill_", Master, Removed});
/// Published at the start, but never changed.
inline constexpr std::array kUnused{PropertyKey<int>{"winnerMonsterKill", Own, Removed},
                                    PropertyKey<int>{"loserMonsterKill", Own, Removed},
                                    PropertyKey<int>{"winnerBossKill", Own, Removed},
                                    PropertyKey<int>{"loserBossKill", Own, Removed},
                                    PropertyKey<int>{"winnerSkillUseCount", Own, Removed},
                                    PropertyKey<int>{"loserSkillUseCount", Own, Removed}};

// ---- The mode and points of Blender dice
inline constexpr PropertyKey<int> BlendMode{"BlendMode", Own, Zeroed}, BlendPoint{"BlendPoint", Own, Zeroed};

// ---- The player's data
inline constexpr PropertyKey<std::string> NickName{"nickName", Account, AwaitedAny};
inline constexpr PropertyKey<int> Trophy{"trophy", Account, AwaitedAny},
    WinCount{"winCount", Account, AwaitedAny}, LoseCount{"loseCount", Account, AwaitedAny},
    WinStreak{"winStreak", Account, AwaitedAny},
    CriticalDamage{"critical", Account, AwaitedAny, 0, {.most = 1'000'000}};
inline constexpr PropertyKey<RoomTexts> UserIds{"userIds", Start, AwaitedAny};  // own id, other player's id
inline constexpr PropertyKey<int> IsOnUsingBoostPropertyKey{"isOnUsingBattleBoost", Start, Removed},
    IsPassQuorinPropertyKey{"isPassQuorin", Account, Removed},
    IsSharedGameJoiner{"isSharedGameJoiner", Start, Removed};
inline constexpr PropertyKey<std::string> ClanIdKey{"clanId", Account, Removed},
    ClanNameKey{"clanName", Account, Removed}, ClanEmblemColorKey{"clanEmblemColor", Account, Removed};
inline constexpr PropertyKey<int> ClanEmblemIndexKey{"clanEmblemIndex", Account, Removed},
    ClanActivePointsKey{"clanActivePoints", Account, Removed};
inline constexpr PropertyKey<std::string> CountryCodeKey{"countryCode", Account, Removed};
inline constexpr auto kAdBuffs = Named<AdBuffTypes>(PropertyKey<int>{"adBuff_", Start, Removed});
constexpr const PropertyKey<int>& GetAdBuffPropertyKey(AdBuffTypes type) {
  return kAdBuffs[static_cast<std::size_t>(type)];
}

// ---- The cells of a board. The name is followed by the digits of row and column.
inline constexpr PropertyKey<RoomValues> Field{"field", Both, AwaitedNone},
    Phase{"phase", Master, AwaitedNone}, VizaBuffs{"dbuff", Master, AwaitedNone},
    SlotBuffs{"sbuff", Master, AwaitedNone}, Gimmicks{"gimmick", Both, AwaitedNone},
    kCells[]{Field, Phase, VizaBuffs, SlotBuffs, Gimmicks};
constexpr PropertyName CellKey(std::string_view what, int row, int column) {
  const char digits[]{static_cast<char>('0' + row), static_cast<char>('0' + column)};
  return {what, {digits, 2}};
}

// ---- Progress of the handshake, and connection quality
inline constexpr PropertyKey<std::string> InitLevel{"initLevel", Own};  // see handshake.h
inline constexpr PropertyKey<int> Ready{kReady, Own, AwaitedStart};     // 1 once the battle's scene is loaded
// "rtt": the round-trip time. "stt": when it was reported. Both are in milliseconds.
inline constexpr PropertyKey<RoomTable> Ping{"ping", Own};
// 1 if the member's client stalled the battle while it was the master.
inline constexpr PropertyKey<int> HeldUp{"heldUp", Service};

// ==== Properties of the room

inline constexpr PropertyKey<std::string> GameStateKey{"gsi", Master};  // a GameStateInfo as JSON
inline constexpr PropertyKey<RoomTable> PauseKey{"pause", Own}, ResultKey{"result", Own};
inline constexpr PropertyKey<std::string> MirrorDeckKey{"gmi", Maker};  // a MirrorModeDeckInfo as JSON
inline constexpr PropertyKey<std::string> MasterSceneKey{kMasterScene, Master};
inline constexpr PropertyKey<bool> BegunKey{kBegun, Service};  // all members have loaded the battle
inline constexpr PropertyKey<std::string> RoomNameKey{kRoomName, Service};
inline constexpr PropertyKey<int> InstallationUniqueIdKey{"installationKey", Own};

}  // namespace StringCache
}  // namespace Viza
