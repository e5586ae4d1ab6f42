#pragma once
#include "engine/describe.h"

namespace Viza {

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
