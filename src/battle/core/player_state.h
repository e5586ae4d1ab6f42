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

/// What a side of a battle keeps in the properties of its member of the room. Both clients hold both sides;
/// each writes its own, and the master what is the master's.
class PlayerState : public Referable {
  friend class PlayerPropertyBase;
  std::vector<PlayerPropertyBase*> m_all, m_toTell;        // before the properties, which enter themselves
  const std::unique_ptr<RoomTable> m_changes, m_lastTold;  // the latter by a member that is gone
  std::string m_userId;

 public:
  PlayerState(Battle& theBattle, Owner side);
  ~PlayerState() override;

  bool IsPlayerSelf() const { return owner == Owner::Player; }
  /// In a game that isn't online: "Player" or "Opponent".
  const std::string& UserId() const { return m_userId; }
  bool MayWrite(Writer writer) const;

  /// A value for the others that has no member here. It leaves with the next TellChanges, like all others.
  void SetProperty(std::string_view name, RoomValue value);
  void TellChanges();
  /// Whether the others have yet to hear a value that was written here. It replaces theirs.
  bool IsUnderWay(std::string_view name) const;
  /// All that the member tells of itself, or has told when it was kept last.
  RoomTable Told() const;
  /// The same as this client reckons with it, under the names that it has in an online game.
  RoomTable Figures() const;
  /// The result still shows it when the member has left the room, or the room is gone.
  void KeepTold();

  Battle& battle;
  const Owner owner;
  Ref<RoomMember> photonPlayer;  // gone when the member or this client has left the room

  PlayerProperty<int> Ready{*this, StringCache::Ready};  // 1 once the scene stands

  // ---- Hit points, summon points, and what summoning costs
  PlayerProperty<int> HP{*this, StringCache::HP}, SPMaster{*this, StringCache::SPMaster},
      SPMine{*this, StringCache::SPMine}, SCost{*this, StringCache::SCost}, Combo{*this, StringCache::Combo},
      ComboII{*this, StringCache::ComboII};

  // ---- The hand, by slot, and the king
  PlayerPropertyList<int, 5> HandClassLevel{*this, StringCache::handSlotToClassLevelKeyName},
      HandPowerUp{*this, StringCache::handSlotToPowerUpKeyName};
  PlayerProperty<int> KingTowerClassLevel{*this, StringCache::KingTowerClassPropertyKey},
      CriticalDamage{*this, StringCache::CriticalDamage};

  // ---- What the dungeon's store sells. Rates are fractions.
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

  // ---- What is counted
  PlayerProperty<int> MergeCount{*this, StringCache::MergeCountPropertyKey},
      Dot7SummonedCount{*this, StringCache::Dot7SummonedCountPropertyKey},
      NormalTowerSummonedCount{*this, StringCache::NormalTowerSummonedCountPropertyKey},
      PowerUpCount{*this, StringCache::PowerUpCountPropertyKey},
      ActiveSkillUseCount{*this, StringCache::ActiveSkillUsagePropertyKey},
      MonsterKillCount{*this, StringCache::MonsterKillPropertyKey},  // since the last boss
      BossKillCount{*this, StringCache::BossKillPropertyKey};
  PlayerPropertyList<int, kValues<BossType>.size()> SpecificBossKillCount{
      *this, StringCache::SpecificBossKillPropertyKey};
  PlayerPropertyList<int, 5> HandKillCount{*this, StringCache::handSlotToKillCountKeyName};
  PlayerPropertyList<std::int64_t, 5> HandDamageDealt{*this, StringCache::handSlotToDamageDealtKeyName};

  // ---- The blender's mode and points
  PlayerProperty<int> BlendMode{*this, StringCache::BlendMode}, BlendPoint{*this, StringCache::BlendPoint};

  // ---- Who the player is, as the member told before the battle
  std::string GetNickName() const;
  int GetTrophy() const;
  int GetTier() const;  // of these trophies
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
  void Bind(RoomMember& member);  // takes everything over
  void TakeNews(const RoomTable& changes);
  /// Under which name a property is kept: in a simulation both sides lie in one member's properties.
  std::string GetPrefixedKeyIfNeeded(std::string_view name) const;
  template <class T>
  T GetProperty(const Viza::Told<T>& told) const;
};

}  // namespace Viza
