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
  const std::unique_ptr<RoomTable> m_changes, m_lastTold;  // the latter by a member that has left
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
  /// All that the member tells of itself. The result still shows it when the member has left the room.
  RoomTable Told() const;
  void OnMemberLeft();

  Battle& battle;
  const Owner owner;
  Ref<RoomMember> photonPlayer;  // gone when the member or this client has left the room

  PlayerProperty<int> Ready{*this, StringCache::Ready, Writer::Own};  // 1 once the scene stands

  // ---- Hit points, summon points, and what summoning costs
  PlayerProperty<int> HP{*this, StringCache::HP, Writer::Master},
      SPMaster{*this, StringCache::SPMaster, Writer::Master},
      SPMine{*this, StringCache::SPMine, Writer::Own, {.least = -Constants::MaxSP}},
      SCost{*this, StringCache::SCost, Writer::Own, {.most = 100'000}},
      Combo{*this, StringCache::Combo, Writer::Own, {.most = 1'000'000}},
      ComboII{*this, StringCache::ComboII, Writer::Own, {.most = 1'000'000}};

  // ---- The hand, by slot, and the king
  PlayerPropertyList<int, 5> HandClassLevel{
      *this, StringCache::handSlotToClassLevelKeyName, Writer::Own, {.most = 100}},
      HandPowerUp{*this,
                  StringCache::handSlotToPowerUpKeyName,
                  Writer::Own,
                  {.most = Constants::maxVizaUpgradeLevel}};
  PlayerProperty<int> KingTowerClassLevel{
      *this, StringCache::KingTowerClassPropertyKey, Writer::Own, {.most = 100}},
      CriticalDamage{*this, StringCache::CriticalDamage, Writer::Own, {.most = 1'000'000}};

  // ---- What the dungeon's store sells. Rates are fractions.
  PlayerProperty<int> BuyWave{*this, StringCache::BuyWave, Writer::Own},
      AddCriticalDamage{*this, StringCache::AddCriticalDamage, Writer::Own, {.most = 1'000'000}};
  PlayerProperty<std::string> BuyList{*this, StringCache::BuyList, Writer::Own};
  PlayerProperty<float> AddSPEarningRate{*this, StringCache::AddSPEarningRate, Writer::Own},
      AddCriticalRate{*this, StringCache::AddCriticalRate, Writer::Own},
      TowerDamageIncreaseRate{*this, StringCache::TowerDamageIncreaseRate, Writer::Own},
      TowerCooltimeDecreaseRate{*this, StringCache::TowerCooltimeDecreaseRate, Writer::Own},
      KingTowerDamageIncreaseRate{*this, StringCache::KingTowerDamageIncreaseRate, Writer::Own},
      KingTowerSkillCooltimeDecreaseRate{*this, StringCache::KingTowerSkillCooltimeDecreaseRate, Writer::Own},
      KingTowerAttackRangeIncrease{*this, StringCache::KingTowerAttackRangeIncrease, Writer::Own},
      MonsterMovementDecreaseRate{*this, StringCache::MonsterMovementDecreaseRate, Writer::Own},
      MonsterHPDecreaseRate{*this, StringCache::MonsterHPDecreaseRate, Writer::Own};
  PlayerPropertyList<float, 5> HandDamageIncreaseRate{*this, StringCache::handSlotToDamageIncreaseRateKeyName,
                                                      Writer::Own},
      HandCooltimeDecreaseRate{*this, StringCache::handSlotToCooltimeDecreaseRateKeyName, Writer::Own};
  PlayerPropertyList<float, 3> RowDamageIncreaseRate{*this, StringCache::rowToDamageIncreaseRateKeyName,
                                                     Writer::Own},
      RowCooltimeDecreaseRate{*this, StringCache::rowToCooltimeDecreaseRateKeyName, Writer::Own};
  PlayerPropertyList<float, 6> ColumnDamageIncreaseRate{*this, StringCache::columnToDamageIncreaseRateKeyName,
                                                        Writer::Own},
      ColumnCooltimeDecreaseRate{*this, StringCache::columnToCooltimeDecreaseRateKeyName, Writer::Own};

  // ---- What is counted
  PlayerProperty<int> MergeCount{*this, StringCache::MergeCountPropertyKey, Writer::Own},
      Dot7SummonedCount{*this, StringCache::Dot7SummonedCountPropertyKey, Writer::Own},
      NormalTowerSummonedCount{*this, StringCache::NormalTowerSummonedCountPropertyKey, Writer::Own},
      PowerUpCount{*this, StringCache::PowerUpCountPropertyKey, Writer::Own},
      ActiveSkillUseCount{*this, StringCache::ActiveSkillUsagePropertyKey, Writer::Own},
      MonsterKillCount{*this, StringCache::MonsterKillPropertyKey, Writer::Master},  // since the last boss
      BossKillCount{*this, StringCache::BossKillPropertyKey, Writer::Master};
  PlayerPropertyList<int, kValues<BossType>.size()> SpecificBossKillCount{
      *this, StringCache::SpecificBossKillPropertyKey, Writer::Master};
  PlayerPropertyList<int, 5> HandKillCount{*this, StringCache::handSlotToKillCountKeyName, Writer::Master};
  PlayerPropertyList<std::int64_t, 5> HandDamageDealt{*this, StringCache::handSlotToDamageDealtKeyName,
                                                      Writer::Master};

  // ---- The blender's mode and points
  PlayerProperty<int> BlendMode{*this, StringCache::BlendMode, Writer::Own},
      BlendPoint{*this, StringCache::BlendPoint, Writer::Own};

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
  T GetProperty(std::string_view name) const;
};

}  // namespace Viza
