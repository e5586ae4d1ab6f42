#pragma once
#include "rules/towers/tower_types.h"

namespace Viza {

/// Sent as numbers between clients and the server, so the numbers of existing towers must not change.
DEFINE_ENUM(VizaType, None, Arrow, Blizzard, Block, Boxer, Capital, Circuit, Combo, Cross, Digital, Disorder,
            Electric, Factory, Fire, Flood, Frozen, Fusion, Growth, Increment, Infect, Inferno, Joker,
            Landmine, Laser, Lucky, Ninja, Power, Random, Reactor, Sniper, SolarWind, Soul, Speed, Std1, Std2,
            Std3, Std4, Std5, Steel, Summoner, Switch, Tesla, Thermo, Trap, Typhoon, Virus, Weakener, Web,
            Wind, Medic, ComboII, Rebuilder, Boomerang, Railgun, RedCross, Architect, Solo, Magnet,
            UnknownCommon, UnknownRare, UnknownEpic, UnknownLegend, Blender, ENDOFDICES)

DEFINE_ENUM(NormalTowerSkillType, None, RapidGrowth, UnlimitedGrowth, AdditionalSummon, EquivalentSummon,
            DoubleCombo, UnlimitedCombo, ContinuousTransformation, GhostlyTouch, StunPunch, SupersonicBullet,
            DeadlyBoomerang, BondOfSeven, DoubleIncrease, LandmineEnhancement, SoloRampage, NanoMagnet)

}  // namespace Viza
