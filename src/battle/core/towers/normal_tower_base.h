#pragma once
#include "battle/core/towers/tower_base.h"
#include "battle/core/towers/viza_look.h"
#include "battle/core/tuning.h"
#include "battle/core/type_factory.h"
#include "rules/constants/board.h"
#include "rules/towers/additional_type.h"

namespace Viza {

/// An additional stat of a kind of dice, as shown in information panels.
struct AdditionalStat {
  AdditionalType type{};
  float value = 0, classLevelStep = 0, powerUpStep = 0;
  Common::Unit unit{};
};

/// A skill that a kind gets at a class level, and the numbers for its description.
struct TowerSkill {
  using DescriptionValues = std::vector<std::pair<float, Common::Unit>>;
  int classLevel;
  NormalTowerSkillType type;
  DescriptionValues descriptionValues;
};

/// How the pips are arranged on a die.
DEFINE_ENUM(TowerDotType, Normal, Center, Solo)

/// A die. Its pips fire in turn. Two equal dice merge into a random one with one more pip. Kinds can override
/// these rules.
class NormalTowerBase : public TowerBase {
 public:
  /// Creates a die that isn't on a board yet. Returns null if no class is registered for the kind. Panels can
  /// read its stats without a battle, after calling SetClassLevel.
  static std::unique_ptr<NormalTowerBase> Make(VizaType type);
  void Init(Player& side, VizaField::Slot& slot, int creationTime, int pips, VizaCreationType why,
            bool needCreationEffect = true);

  // ---- Functions that a kind may override, besides those of TowerBase
  virtual AdditionalStat AdditionalAlpha() const { return {}; }
  virtual AdditionalStat AdditionalBeta() const { return {}; }
  virtual AdditionalStat AdditionalGamma() const { return {}; }
  virtual std::vector<TowerSkill> TowerSkills() const { return {}; }
  virtual TowerDotType GetTowerDotType() const { return TowerDotType::Normal; }
  /// Whether the die has a cannon, which aims at its targets. Kinds with a cool time of 0 fire no bullets and
  /// have no cannon.
  virtual bool HasCannon() const { return dotCount == Constants::maxDotCount && Stats().BaseCoolTime > 0; }
  virtual VizaLook Look() const { return {}; }
  virtual void ApplyStaticBuff() {}     // called in each step to apply buffs to other slots or monsters
  virtual void OnVizaFieldUpdated() {}  // called when the board has changed
  virtual bool Transfusable() const { return false; }
  virtual bool IsMergeableTo(const NormalTowerBase& target) const;
  virtual bool MergeTo(NormalTowerBase& target);
  virtual void ActWhileMerge(NormalTowerBase& target) { target.Growth(VizaCreationType::Merge); }
  // Called after the merge, when the target may have been replaced
  virtual void ActAfterMerge(NormalTowerBase& /*target*/) {}
  virtual void Growth(VizaCreationType why);

  // ---- Merging, and whether the die can be used
  bool IsBasicallyMergeableTo(const NormalTowerBase& target) const;
  void CheckAndApplyMergeProgress() const;  // adds 1 to the player's number of merges
  /// Whether the die is darkened because it can't be used now: it is in prison, the dragged die can't merge
  /// with it, or its owner is a partner who is away.
  bool IsDarkened() const;
  bool IsPrisoner() const { return slotBuff && slotBuff->GetBuff(SlotBuffType::Prison) > 0; }
  bool IsSilenced() const { return vizaBuff.HasBuff(VizaBuffType::Silenced); }
  bool IsCreatedAndReady() const override { return IsCreated() && !IsPrisoner(); }

  // ---- Stats (panels read them too) and shots
  void SetClassLevel(int level);  // also unlocks skills
  bool HasSkill(NormalTowerSkillType skill) const { return availableSkills >> static_cast<int>(skill) & 1; }
  /// Decides at random whether the skill takes effect. Uses the random generator only if the die has the
  /// skill.
  bool RollSkill(NormalTowerSkillType skill, float probability) const;
  /// The power-up for the additional stats in panels: the local player's, or `infoPowerUp` for a die that
  /// isn't on a board.
  int GetVizaInfoPowerUp() const;
  /// The seconds between two shots of the die, without buffs.
  float GetVizaInfoCoolTime(int powerUp) const {
    return GetRealCoolTime(powerUp) / static_cast<float>(std::max(1, dotCount));
  }
  int GetTowerPowerUp() const override;
  float GetBuffedCriticalRate() const override {
    return slotBuff ? slotBuff->GetBuff(SlotBuffType::CriticalRateUp) : 0;
  }
  int GetBuffedAttackRate() const override;

  void Attack(Monster& target, int powerUp) override;
  void PlayAttackSound() override;
  void OnFrame(float frameTime) override;
  /// Return the position of a pip, and the position where its shots appear, both relative to the die's
  /// centre.
  Vec2 DotPosition(int pipIndex) const;
  Vec2 FirePosition(int pipIndex) const;
  float CannonAngle() const { return m_cannonAngle; }  // degrees, 0 is up

  Viza::VizaType vizaType{};
  int dotCount = 1;
  int infoPowerUp = 1;   // the power-up of a die that isn't on a board
  SlotBuff* slotBuff{};  // null for a die in a panel
  VizaBuff vizaBuff;

  // While the player drags the die, `fieldPosition` doesn't change. The view moves the image.
  bool dragging = false;
  bool NeedUnmergeableCover = false;  // the dragged die can't merge with this one
  float scale = 1, targetScale = 1;   // relative to the full size

 protected:
  using Unit = Common::Unit;
  void Logic() override;
  void LogicSelf() override;
  virtual void LogicCreature() {}  // also called while the die is imprisoned
  void Fire(int pipIndex, Monster* monster, int powerUp) override;
  /// Sets the target angle of the cannon, which turns there gradually.
  void RotateCannon(const Monster& monster) { newAngleZ = AngleTo(monster.Position()); }
  /// Aims, shows the shot and returns a default bullet, which the kind may change before firing it.
  BulletLogic AimAndCreateBullet(int pipIndex, Monster& monster, int powerUp);
  void Strike(Monster& target, Hit hit) const;
  /// Hits the monster. The hit can be critical.
  void Strike(Monster& target, std::int64_t damage) const { Strike(target, CriticalizeDamage(damage)); }
  /// Shows an explosion of size `range`, and hits all monsters within `reach` of the target, including the
  /// target itself.
  void AttackSplash(const Monster& target, float reach, float range, int powerUp, std::int64_t damage) const;
  void ShowFireExplosion(Vec2 at, float range, int powerUp) const;
  /// Shows the number of summon points that the die has earned.
  void ShowSoulUpEffect(int soul, Vec2 at) const;

  template <class T>
  AdditionalStat MakeStat(AdditionalType type, const UpgradeValue<T>& number, Common::Unit unit) const {
    return {type, static_cast<float>(ValueOf(number, GetVizaInfoPowerUp())),
            static_cast<float>(number.classLevelStep), static_cast<float>(number.powerUpStep), unit};
  }
  /// The value includes the attack buff.
  AdditionalStat MakeStat(AdditionalType type, const UpgradeValue<int>& damage) const {
    AdditionalStat shown = MakeStat(type, damage, Common::Unit::Integer);
    shown.value = static_cast<float>(BuffedDamageOf(damage, GetVizaInfoPowerUp()));
    return shown;
  }

 private:
  void SetupCreationEffect(VizaCreationType why);
  /// The values that determine the time between two shots.
  struct ShotIntervalInputs {
    float coolTime = 0, rate = 0;
    int pips = 0;
    friend bool operator==(const ShotIntervalInputs&, const ShotIntervalInputs&) = default;
  };
  ShotIntervalInputs m_intervalInputs;
  float m_interval = 0;  // ticks between two shots
  std::uint32_t availableSkills = 0;
  float newAngleZ = 0, m_previousTargetAngle = 0, m_cannonAngle = 0;  // angles of the cannon in degrees
};

/// Creates dice by their kind. A class is registered in its own file, for example:
///
///     const TowerFactory::Registration<Wind> s_wind{VizaType::Wind};
using TowerFactory = TypeFactory<NormalTowerBase, VizaType>;

}  // namespace Viza
