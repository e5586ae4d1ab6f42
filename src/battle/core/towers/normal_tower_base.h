#pragma once
#include "battle/core/towers/tower_base.h"
#include "battle/core/towers/viza_look.h"
#include "battle/core/tuning.h"
#include "battle/core/type_factory.h"
#include "rules/constants/board.h"
#include "rules/towers/additional_type.h"

namespace Viza {

/// A further number of a kind, as information panels show it.
struct AdditionalStat {
  AdditionalType type{};
  float value = 0, classLevelStep = 0, powerUpStep = 0;
  Common::Unit unit{};
};

/// A skill that a kind has from a class level on, with the numbers that its description names.
struct TowerSkill {
  using Factors = std::vector<std::pair<float, Common::Unit>>;
  int classLevel;
  NormalTowerSkillType type;
  Factors factors;
};

/// How pips lie on a die.
DEFINE_ENUM(TowerDotType, Normal, Center, Solo)

/// A die on a field. Its pips fire in turn; two equal dice merge into a random one with a pip more.
class NormalTowerBase : public TowerBase {
 public:
  /// Null for a value without a class. Panels may ask its numbers once its class level is set; it needs no
  /// battle.
  static std::unique_ptr<NormalTowerBase> Make(VizaType type);
  void Init(Player& side, VizaField::Slot& slot, int theCreationTime, int pips, VizaCreationType why,
            bool needCreationEffect = true);

  // ---- What a kind may change, beside the tower's
  virtual AdditionalStat AdditionalAlpha() const { return {}; }
  virtual AdditionalStat AdditionalBeta() const { return {}; }
  virtual AdditionalStat AdditionalGamma() const { return {}; }
  virtual std::vector<TowerSkill> TowerSkills() const { return {}; }
  virtual TowerDotType GetTowerDotType() const { return TowerDotType::Normal; }
  /// One that follows its targets, and from which it shoots. Who never shoots has no cool time.
  virtual bool HasCannon() const { return dotCount == Constants::maxDotCount && Stats().BaseCoolTime > 0; }
  virtual VizaLook Look() const { return {}; }
  virtual void ApplyStaticBuff() {}     // each step: what it gives its neighbours
  virtual void OnVizaFieldUpdated() {}  // a die has come, gone or woken
  virtual bool Transfusable() const { return false; }
  virtual bool IsMergeableTo(const NormalTowerBase& target) const;
  virtual bool MergeTo(NormalTowerBase& target);
  virtual void ActWhileMerge(NormalTowerBase& target) { target.Growth(VizaCreationType::Merge); }
  virtual void ActAfterMerge(NormalTowerBase& /*target*/) {}  // which has been replaced
  virtual void Growth(VizaCreationType why);

  // ---- Merging
  /// Whether they may touch at all: both awake, with equal pips, and in an online game both our own.
  bool IsBasicallyMergeableTo(const NormalTowerBase& target) const;
  void CheckAndApplyMergeProgress() const;
  /// Nothing can be done with it now: it is locked, another one is dragged that does not fit, or its owner is
  /// away.
  bool IsCovered() const;
  bool IsPrisoner() const { return slotBuff && slotBuff->GetBuff(SlotBuffType::Prison) > 0; }
  bool IsSilenced() const { return vizaBuff.HasBuff(VizaBuffType::Silenced); }
  bool IsCreatedAndReady() const override { return IsCreated() && !IsPrisoner(); }

  // ---- Numbers, also for panels
  void SetClassLevel(int level);  // unlocks its skills
  bool HasSkill(NormalTowerSkillType skill) const { return availableSkills >> static_cast<int>(skill) & 1; }
  /// Whether a skill strikes this time. Nothing is drawn without the skill.
  bool Succeeds(NormalTowerSkillType skill, float probability) const;
  /// The power-up that panels show: the local player's.
  int GetVizaInfoPowerUp() const;
  /// Between two shots of the whole die, without what speeds it up.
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
  /// Where a pip lies on the die, and where its shots are seen to start: at the mouth of the cannon that
  /// seven have. Pips stand upright on both boards.
  Vec2 DotPosition(int point) const;
  Vec2 FirePosition(int point) const;
  float CannonAngle() const { return m_cannonAngle; }  // degrees, 0 is up

  Viza::VizaType vizaType{};
  int dotCount = 1;
  int infoPowerUp = 1;   // for a panel, of one that stands on no field
  SlotBuff* slotBuff{};  // none: it stands on no field, for a panel
  VizaBuff vizaBuff;

  // What dragging changes; the view moves the picture
  bool dragging = false;
  bool NeedUnmergeableCover = false;  // another one is dragged that does not fit
  float scale = 1, targetScale = 1;   // of its own size: pips move with it

 protected:
  using Unit = Common::Unit;
  void Logic() override;
  void LogicSelf() override;
  virtual void LogicCreature() {}  // goes on in prison
  void Fire(int point, Monster* monster, int powerUp) override;
  /// Turns the cannon, which follows bit by bit.
  void RotateCannon(const Monster& monster) { newAngleZ = AngleTo(monster.Position()); }
  /// Aims and shows the shot. It gives the default bullet, which a kind may change before it fires it.
  BulletLogic NewBullet(int point, Monster& monster, int powerUp);
  void Strike(Monster& target, Hit hit) const;
  /// With a critical roll of its own.
  void Strike(Monster& target, std::int64_t damage) const { Strike(target, CriticalizeDamage(damage)); }
  /// A hit explodes: everybody within `reach` is hurt, also the one that was hit. `range`: how large it
  /// looks.
  void AttackSplash(const Monster& target, float reach, float range, int powerUp, std::int64_t damage) const;
  void ShowFireExplosion(Vec2 at, float range, int powerUp) const;
  /// Summon points that its owner got from it: a number that rises.
  void ShowSoulUpEffect(int soul, Vec2 at) const;

  template <class T>
  AdditionalStat Shown(AdditionalType type, const Growing<T>& number, Common::Unit unit) const {
    return {type, static_cast<float>(ValueOf(number, GetVizaInfoPowerUp())),
            static_cast<float>(number.classLevelStep), static_cast<float>(number.powerUpStep), unit};
  }
  /// A damage, with the attack buff.
  AdditionalStat Shown(AdditionalType type, const Growing<int>& damage) const {
    AdditionalStat shown = Shown(type, damage, Common::Unit::Integer);
    shown.value = static_cast<float>(DamageOf(damage, GetVizaInfoPowerUp()));
    return shown;
  }

 private:
  void SetupCreationEffect(VizaCreationType why);
  /// All that the time between two shots depends on.
  struct Pace {
    float coolTime = 0, rate = 0;
    int pips = 0;
    friend bool operator==(const Pace&, const Pace&) = default;
  };
  Pace m_pace;
  float m_interval = 0;  // in ticks
  std::uint32_t availableSkills = 0;
  float newAngleZ = 0, m_targetAngle = 0, m_cannonAngle = 0;  // of the cannon
};

/// A kind enters itself in its own file, and nothing else names its class:
///
///     const TowerFactory::Entry<Wind> s_wind{VizaType::Wind};
using TowerFactory = TypeFactory<NormalTowerBase, VizaType>;

}  // namespace Viza
