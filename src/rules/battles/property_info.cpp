#include "rules/battles/property_info.h"

#include "rules/battles/string_cache.h"

namespace Viza {

namespace {

using namespace StringCache;

/// The game no longer writes this property, but the handshake before a battle still removes it.
constexpr PropertyKey<RoomValues> InstallationKey{"Installations", Own, Removed};

class Adder {
 public:
  explicit Adder(ToldRows& rows) : m_rows(rows) {}
  template <class... Told>
  void operator()(const Told&... told) const {
    (Add(told), ...);
  }

 private:
  template <class T>
  void Add(const PropertyKey<T>& told) const {
    Add(std::string(told), told);
  }
  template <class T, std::size_t N>
  void Add(const std::array<PropertyKey<T>, N>& family) const {
    for (const PropertyKey<T>& told : family) Add(told);
  }
  /// Adds each property once for every cell of a board.
  template <std::size_t N>
  void Add(const PropertyKey<RoomValues> (&cells)[N]) const {
    for (const auto& what : cells)
      for (int row = 0; row < Constants::vizaFieldRow; ++row)
        for (int column = 0; column < Constants::vizaFieldColumn; ++column)
          Add(CellKey(what, row, column), what);
  }
  template <class T>
  void Add(std::string name, const PropertyKey<T>& told) const {
    RoomValue start;
    if constexpr (std::is_arithmetic_v<T>) {
      start = told.start;
    } else if constexpr (std::is_same_v<T, std::string>) {
      start = std::string();
    }
    const bool isHisOwn =
        told.writer == Writer::Start || told.writer == Account || told.handshake == AwaitedAny;
    m_rows.emplace(std::move(name),
                   ToldRow{told.writer, told.handshake, isHisOwn ? RoomValue() : std::move(start),
                           RoomValue(T()).index()});
  }
  ToldRows& m_rows;
};

}  // namespace

static std::size_t SizeOf(const RoomValue& value) {
  Bytes bytes;
  std::visit(
      [&]<class T>(const T& held) {
        if constexpr (!std::is_same_v<T, std::monostate>) RoomWriter(bytes).Put(held);
      },
      value);
  return bytes.size();
}

bool ToldRow::Takes(const RoomValue& value) const {
  return value.IsNull() ||
         (value.index() == type && SizeOf(value) <= longest && MemoryOf(value) <= 4 * longest);
}

const ToldRows& ToldOfMembers() {
  static const ToldRows kRows = [] {
    ToldRows rows;
    const Adder add(rows);
    add(HP, SPMaster, SPMine, SCost, Combo, ComboII);
    add(handSlotToVizaTypeKeyName, handSlotToClassLevelKeyName, handSlotToLimitedKeyName,
        handSlotToAcquiredAtKeyName, handSlotToPowerUpKeyName, handSlotToKillCountKeyName,
        handSlotToDamageDealtKeyName, KingTowerTypePropertyKey, KingTowerClassPropertyKey,
        SkillTriggerPropertyKey);
    add(BuyWave, AddCriticalDamage, BuyList, AddSPEarningRate, AddCriticalRate, TowerDamageIncreaseRate,
        TowerCooltimeDecreaseRate, KingTowerDamageIncreaseRate, KingTowerSkillCooltimeDecreaseRate,
        KingTowerAttackRangeIncrease, MonsterMovementDecreaseRate, MonsterHPDecreaseRate,
        handSlotToDamageIncreaseRateKeyName, handSlotToCooltimeDecreaseRateKeyName,
        rowToDamageIncreaseRateKeyName, rowToCooltimeDecreaseRateKeyName, columnToDamageIncreaseRateKeyName,
        columnToCooltimeDecreaseRateKeyName);
    add(MonsterKillPropertyKey, BossKillPropertyKey, NormalTowerSummonedCountPropertyKey,
        Dot7SummonedCountPropertyKey, MergeCountPropertyKey, PowerUpCountPropertyKey,
        ActiveSkillUsagePropertyKey, SpecificBossKillPropertyKey, kUnused, InstallationKey);
    add(BlendMode, BlendPoint);
    add(NickName, Trophy, WinCount, LoseCount, WinStreak, CriticalDamage, UserIds, IsOnUsingBoostPropertyKey,
        IsPassQuorinPropertyKey, IsSharedGameJoiner, ClanIdKey, ClanNameKey, ClanEmblemColorKey,
        ClanEmblemIndexKey, ClanActivePointsKey, CountryCodeKey, kAdBuffs);
    add(kCells);
    add(InitLevel, Ready, Ping, HeldUp);
    rows.at(BuyList).longest = 4'096;  // the list grows with each purchase
    return rows;
  }();
  return kRows;
}

const ToldRows& ToldOfRooms() {
  static const ToldRows kRows = [] {
    ToldRows rows;
    Adder{rows}(GameStateKey, PauseKey, ResultKey, MirrorDeckKey, MasterSceneKey, BegunKey, RoomNameKey,
                InstallationUniqueIdKey);
    for (const auto& record : {GameStateKey, MirrorDeckKey}) rows.at(record).longest = 4'096;
    rows.at(ResultKey).longest = 16'384;
    return rows;
  }();
  return kRows;
}

}  // namespace Viza
