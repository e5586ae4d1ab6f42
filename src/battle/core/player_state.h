#pragma once
#include <memory>
#include <string>
#include <vector>

#include "battle/core/player_property.h"
#include "engine/ref.h"
#include "rules/battles/string_cache.h"
#include "rules/constants/board.h"
#include "rules/player_types.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class Battle;
class RoomMember;
class RoomTable;

/// The state of one side of a battle, stored in the properties of its member of the room. Each client has
/// both sides. In an online battle, the `Writer` of each property determines who may write it.
class PlayerState : public Referable {
  friend class PlayerPropertyBase;
  // Declared first, because the properties register here.
  std::vector<PlayerPropertyBase*> m_properties, m_changedProperties;
  const std::unique_ptr<RoomTable> m_unsentChanges;
  const std::unique_ptr<RoomTable> m_cachedProperties;  // see CacheProperties
  std::string m_userId;

 public:
  PlayerState(Battle& theBattle, Owner side);
  ~PlayerState() override;

  bool IsPlayerSelf() const { return owner == Owner::Player; }
  /// Offline this is "Player" or "Opponent".
  const std::string& UserId() const { return m_userId; }
  bool CanWrite(Writer writer) const;

  /// Sets a property that has no PlayerProperty in this class. The next SendChanges sends it.
  void SetProperty(std::string_view name, RoomValue value);
  void SendChanges();
  /// Whether this client has written a value that the room hasn't confirmed yet. That value will replace
  /// those from other clients.
  bool IsUnconfirmed(std::string_view name) const;
  /// Returns the member's properties, or those saved by CacheProperties if the member is gone.
  RoomTable Properties() const;
  /// Returns the result of Properties(), updated with the values of the PlayerProperty members. The names of
  /// this side's properties have no prefix, even in a simulation.
  RoomTable PropertiesWithLocalValues() const;
  /// Saves the member's properties for use after the member or this client has left the room.
  void CacheProperties();

  Battle& battle;
  const Owner owner;
  Ref<RoomMember> photonPlayer;  // null before Init, and after the member or this client has left the room

  PlayerProperty<int> Ready{*this, StringCache::Ready};  // 1 once the client has loaded the scene

  // ---- Hit points, summon points, the cost of a summon, and the counters of Combo and ComboII dice
  PlayerProperty<int> HP{*this, StringCache::HP}, SPMaster{*this, StringCache::SPMaster},
      SPMine{*this, StringCache::SPMine}, SCost{*this, StringCache::SCost}, Combo{*this, StringCache::Combo},
      ComboII{*this, StringCache::ComboII};

  // ---- Class levels and power-ups of the hand by slot, the king's class level, and the critical damage
  PlayerPropertyList<int, 5> HandClassLevel{*this, StringCache::handSlotToClassLevelKeyName},
      HandPowerUp{*this, StringCache::handSlotToPowerUpKeyName};
  PlayerProperty<int> KingTowerClassLevel{*this, StringCache::KingTowerClassPropertyKey},
      CriticalDamage{*this, StringCache::CriticalDamage};

  // ---- Purchases in the dungeon's store, and their effects. Rates are fractions.
  PlayerProperty<int> BuyWave{*this, StringCache::BuyWave},
      AddCriticalDamage{*this, StringCache::AddCriticalDamage};
  PlayerProperty<std::string> BuyList{*this, StringCache::BuyList};
  PlayerProperty<float> AddSPEarningRate{*this, StringCache::AddSPEarningRate},
      AddCriticalRate{*this, StringCache::AddCriticalRate},
      TowerDamageIncreaseRate{*this, StringCache::TowerDamageIncreaseRate},
      TowerCooltimeDecreaseRate{*this, StringCache::TowerCooltimeDecreaseRate},
      KingTowerDamageIncreaseRate{*this, StringCache::KingTowerDamageIncreaseRate},
      KingTowerSkillCooltimeDecreaseRate{*this, StringCache::KingTowerSkillCooltimeDecreaseRate},
      KingTowerAttackRangeIncrease{*this, StringCache::KingTowerAttackRangeIncrease},
      MonsterMovementDecreaseRate{*this, StringCache::MonsterMovementDecreaseRate},
      MonsterHPDecreaseRate{*this, StringCache::MonsterHPDecreaseRate};
  PlayerPropertyList<float, 5> HandDamageIncreaseRate{*this,
                                                      StringCache::handSlotToDamageIncreaseRateKeyName},
      HandCooltimeDecreaseRate{*this, StringCache::handSlotToCooltimeDecreaseRateKeyName};
  PlayerPropertyList<float, 3> RowDamageIncreaseRate{*this, StringCache::rowToDamageIncreaseRateKeyName},
      RowCooltimeDecreaseRate{*this, StringCache::rowToCooltimeDecreaseRateKeyName};
  PlayerPropertyList<float, 6> ColumnDamageIncreaseRate{*this,
                                                        StringCache::columnToDamageIncreaseRateKeyName},
      ColumnCooltimeDecreaseRate{*this, StringCache::columnToCooltimeDecreaseRateKeyName};

  // ---- Statistics
  PlayerProperty<int> MergeCount{*this, StringCache::MergeCountPropertyKey},
      Dot7SummonedCount{*this, StringCache::Dot7SummonedCountPropertyKey},
      NormalTowerSummonedCount{*this, StringCache::NormalTowerSummonedCountPropertyKey},
      PowerUpCount{*this, StringCache::PowerUpCountPropertyKey},
      ActiveSkillUseCount{*this, StringCache::ActiveSkillUsagePropertyKey},
      // MonsterKillCount is reset at the start of each round of a duel
      MonsterKillCount{*this, StringCache::MonsterKillPropertyKey},
      BossKillCount{*this, StringCache::BossKillPropertyKey};
  PlayerPropertyList<int, kValues<BossType>.size()> SpecificBossKillCount{
      *this, StringCache::SpecificBossKillPropertyKey};
  PlayerPropertyList<int, 5> HandKillCount{*this, StringCache::handSlotToKillCountKeyName};
  PlayerPropertyList<std::int64_t, 5> HandDamageDealt{*this, StringCache::handSlotToDamageDealtKeyName};

  // ---- The mode and points of Blender dice
  PlayerProperty<int> BlendMode{*this, StringCache::BlendMode}, BlendPoint{*this, StringCache::BlendPoint};

  // ---- The player's profile, written before the battle
  std::string GetNickName() const;
  int GetTrophy() const;
  int GetTier() const;  // calculated from GetTrophy
  int GetWinCount() const;
  int GetLoseCount() const;
  int GetWinStreak() const;
  bool IsBattleBoosted() const;
  bool IsPassQuorinPurchased() const;
  bool IsSharedGameJoiner() const;
  bool ActivatedAdBuff(AdBuffTypes type) const;
  std::string GetClanId() const;
  std::string GetClanName() const;
  int GetClanEmblemIndex() const;
  std::string GetClanEmblemColor() const;
  int GetClanActivePoints() const;
  std::string GetCountryCode() const;

 protected:
  void Bind(RoomMember& member);  // reads all properties of the member
  void ApplyReceivedChanges(const RoomTable& changes);
  /// Returns the name under which a property is stored. In simulations both sides share one member, so the
  /// opponent's names have a prefix.
  std::string GetPrefixedKeyIfNeeded(std::string_view name) const;
  template <class T>
  T GetProperty(const Viza::PropertyKey<T>& propertyKey) const;
};

}  // namespace Viza
