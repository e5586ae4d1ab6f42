#include "rules/battles/property_info.h"

#include "rules/battles/string_cache.h"

namespace Viza {

namespace {

using namespace StringCache;

/// The game no longer writes this property, but the handshake before a battle still removes it.
constexpr PropertyKey<RoomValues> InstallationKey{"Installations", ByMember, RemoveOldValue};

class PropertyInfoAdder {
 public:
  explicit PropertyInfoAdder(PropertyInfos& infos, bool areForDungeons = false)
      : m_infos(infos), m_areForDungeons(areForDungeons) {}
  template <class... Keys>
  void operator()(const Keys&... key) const {
    (Add(key), ...);
  }

 private:
  template <class T>
  void Add(const PropertyKey<T>& key) const {
    Add(std::string(key), key);
  }
  template <class T, std::size_t N>
  void Add(const std::array<PropertyKey<T>, N>& family) const {
    for (const PropertyKey<T>& key : family) Add(key);
  }
  /// Adds each property once for every cell of a board.
  template <std::size_t N>
  void Add(const PropertyKey<RoomValues> (&cells)[N]) const {
    for (const auto& what : cells)
      for (int row = 0; row < Constants::vizaFieldRow; ++row)
        for (int column = 0; column < Constants::vizaFieldColumn; ++column)
          Add(MakeCellKey(what, row, column), what);
  }
  template <class T>
  void Add(std::string name, const PropertyKey<T>& key) const {
    RoomValue start;
    if constexpr (std::is_arithmetic_v<T>) {
      start = key.startValue;
    } else if constexpr (std::is_same_v<T, std::string>) {
      start = std::string();
    }
    const bool dependsOnPlayer = key.writer == Writer::ByMemberBeforeBattle ||
                                 key.writer == ByMemberBeforeBattleCorrected ||
                                 key.handshake == AwaitAnyValue;
    m_infos.emplace(std::move(name),
                    PropertyInfo{key.writer, key.handshake, dependsOnPlayer ? RoomValue() : std::move(start),
                                 RoomValue(T()).index(), m_areForDungeons});
  }
  PropertyInfos& m_infos;
  const bool m_areForDungeons;
};

}  // namespace

static std::size_t GetSerializedSize(const RoomValue& value) {
  Bytes bytes;
  std::visit(
      [&]<class T>(const T& held) {
        if constexpr (!std::is_same_v<T, std::monostate>) RoomWriter(bytes).Put(held);
      },
      value);
  return bytes.size();
}

bool PropertyInfo::Accepts(const RoomValue& value) const {
  return value.IsNull() ||
         (value.index() == type && GetSerializedSize(value) <= maxBytes && MemoryOf(value) <= 4 * maxBytes);
}

const PropertyInfos& GetMemberPropertyInfos() {
  static const PropertyInfos kInfos = [] {
    PropertyInfos infos;
    const PropertyInfoAdder add(infos), addForDungeons(infos, true);
    add(HP, SPMaster, SPMine, SCost, Combo, ComboII);
    add(handSlotToVizaTypeKeyName, handSlotToClassLevelKeyName, handSlotToLimitedKeyName,
        handSlotToAcquiredAtKeyName, handSlotToPowerUpKeyName, handSlotToKillCountKeyName,
        handSlotToDamageDealtKeyName, KingTowerTypePropertyKey, KingTowerClassPropertyKey,
        SkillTriggerPropertyKey);
    addForDungeons(BuyWave, AddCriticalDamage, BuyList, AddSPEarningRate, AddCriticalRate,
                   TowerDamageIncreaseRate, TowerCooltimeDecreaseRate, KingTowerDamageIncreaseRate,
                   KingTowerSkillCooltimeDecreaseRate, KingTowerAttackRangeIncrease,
                   MonsterMovementDecreaseRate, MonsterHPDecreaseRate, handSlotToDamageIncreaseRateKeyName,
                   handSlotToCooltimeDecreaseRateKeyName, rowToDamageIncreaseRateKeyName,
                   rowToCooltimeDecreaseRateKeyName, columnToDamageIncreaseRateKeyName,
                   columnToCooltimeDecreaseRateKeyName);
    add(MonsterKillPropertyKey, BossKillPropertyKey, NormalTowerSummonedCountPropertyKey,
        Dot7SummonedCountPropertyKey, MergeCountPropertyKey, PowerUpCountPropertyKey,
        ActiveSkillUsagePropertyKey, SpecificBossKillPropertyKey, kUnusedKeys, InstallationKey);
    add(BlendMode, BlendPoint);
    add(NickName, Trophy, WinCount, LoseCount, WinStreak, CriticalDamage, UserIds, IsOnUsingBoostPropertyKey,
        IsPassQuorinPropertyKey, IsSharedGameJoiner, ClanIdKey, ClanNameKey, ClanEmblemColorKey,
        ClanEmblemIndexKey, ClanActivePointsKey, CountryCodeKey, kAdBuffKeys);
    add(kCellKeys);
    add(InitLevel, Ready, Ping, StalledBattleKey);
    infos.at(BuyList).maxBytes = 4'096;  // the list grows with each purchase
    return infos;
  }();
  return kInfos;
}

const PropertyInfos& GetRoomPropertyInfos() {
  static const PropertyInfos kInfos = [] {
    PropertyInfos infos;
    PropertyInfoAdder{infos}(GameStateKey, PauseKey, ResultKey, MirrorDeckKey, MasterSceneKey,
                             BattleStartedKey, RoomNameKey, InstallationUniqueIdKey);
    for (const auto& record : {GameStateKey, MirrorDeckKey}) infos.at(record).maxBytes = 4'096;
    infos.at(ResultKey).maxBytes = 16'384;
    return infos;
  }();
  return kInfos;
}

}  // namespace Viza
