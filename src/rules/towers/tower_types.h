#pragma once
#include "engine/describe.h"

namespace Viza {

/// Declares the types of towers (dice), of their special skills and of their statistics, without the values.
/// Include rules/towers/viza_type.h or additional_type.h only where single values are needed. Then a new
/// value recompiles few files.
enum class VizaType;
enum class NormalTowerSkillType;
enum class AdditionalType;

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

}  // namespace Viza

DECLARE_JSON_ENUM(Viza::VizaType)
