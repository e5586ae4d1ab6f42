#pragma once
#include "engine/describe.h"

namespace Viza {

/// The kinds of tower (die). The names are those of the towers' classes, the numbers are saved.
DEFINE_ENUM(VizaType, None, Arrow, Blizzard, Block, Boxer, Capital, Circuit, Combo, Cross, Digital, Disorder,
            Electric, Factory, Fire, Flood, Frozen, Fusion, Growth, Increment, Infect, Inferno, Joker,
            Landmine, Laser, Lucky, Ninja, Power, Random, Reactor, Sniper, SolarWind, Soul, Speed, Std1, Std2,
            Std3, Std4, Std5, Steel, Summoner, Switch, Tesla, Thermo, Trap, Typhoon, Virus, Weakener, Web,
            Wind, Medic, ComboII, Rebuilder, Boomerang, Railgun, RedCross, Architect, Solo, Magnet,
            UnknownCommon, UnknownRare, UnknownEpic, UnknownLegend, Blender, ENDOFDICES)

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

/// The special skills that towers gain with their class level.
DEFINE_ENUM(NormalTowerSkillType, None, RapidGrowth, UnlimitedGrowth, AdditionalSummon, EquivalentSummon,
            DoubleCombo, UnlimitedCombo, ContinuousTransformation, GhostlyTouch, StunPunch, SupersonicBullet,
            DeadlyBoomerang, BondOfSeven, DoubleIncrease, LandmineEnhancement, SoloRampage, NanoMagnet)

}  // namespace Viza
