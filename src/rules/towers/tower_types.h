#pragma once
#include "engine/describe.h"

namespace Viza {

/// The kinds of tower (die), and the special skills that they gain with their class level. Only who speaks of
/// single ones includes rules/towers/viza_type.h, which names them: a new one then recompiles few files.
enum class VizaType;
enum class NormalTowerSkillType;

/// The king towers that lead a deck.
DEFINE_ENUM(KingTowerType, None, Frozen, Iron, Soul)

enum class Rarity { None = -1, Common, Rare, Epic, Legend };
DESCRIBE_ENUM(Rarity, None, Common, Rare, Epic, Legend)

/// The role of a tower kind.
DEFINE_ENUM(Family, None, Physical, Magic, Buff, Debuff, Transform, Merge, Dealer, Support, BuffDebuff,
            Install, Special)

/// The targeting label shown for a tower kind.
DEFINE_ENUM(Target, None, Front, Random, Strongest, Ricochet)

namespace Common {
/// How the value of a tower's statistic is shown.
DEFINE_ENUM(Unit, None, Integer, Percent, Seconds, FireInterval, Float)
}  // namespace Common

/// What an additional statistic of a tower measures.
DEFINE_ENUM(AdditionalType, None, SplashDamage, ElectricDamage, AttackSpeedIncrease, InfectDamage, SlowEffect,
            SPGenerated, Cooldown, TrapDamage, TrapDuration, WeakenRate, CriticalIncreaseRate, SPDamageRate,
            SPGain, FifthAttackDamage, ChanceOfInstantDeath, LaserDamage, LaserChargingDuration, VirusDamage,
            VirusDuration, ChainLightningDamage, TransformationDuration, TransformationCooldown,
            AttackDamageIncreaseRatePerConnectedViza, MaxAdditionalDamage, TimeToGrowToMaxDamage,
            DamageReduction, SlowCooldown, GrowthDuration, Phase1Duration, DamagePerCombo,
            PvPMoveSpeedIncreaseRate, CoopMoveSpeedDecreaseRate, AtomicDamage, RotationSpeed,
            BlockInstallationInterval, BlockDuration, SpecialLandmineDamage, SpecialLandmineProbability,
            ChanceOfParalysis, ParalysisDuration, BaseAttackDamageIncrease, SplashRange, BossDamage,
            Exponential, DamagePerStack, MaxDamageAddRate, MergeLevelUpRate, Phase2Duration,
            MaxMoveSpeedIncreaseRate, AdditionalUpgradeProbability)

}  // namespace Viza

DECLARE_JSON_ENUM(Viza::VizaType)
