#pragma once
#include "engine/describe.h"

namespace Viza {

/// The types of towers (dice), of their special skills and of their statistics. Declared here without their
/// values, so that fewer files must be recompiled when a value is added. Include rules/towers/viza_type.h or
/// additional_type.h only where single values are needed.
enum class VizaType;
enum class NormalTowerSkillType;
enum class AdditionalType;

/// The kinds of king tower. Each deck has one.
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

}  // namespace Viza

DECLARE_JSON_ENUM(Viza::VizaType)
