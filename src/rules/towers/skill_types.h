#pragma once
#include <cstdint>

#include "engine/describe.h"

namespace Viza {

/// The skills of king towers. Sent to other clients as one byte.
enum class VimoSkill : std::uint8_t { None, EncourageTower, DoubleSP, FrostNova };
DESCRIBE_ENUM(VimoSkill, None, EncourageTower, DoubleSP, FrostNova)

DEFINE_ENUM(SkillCategory, Passive, Active)

DEFINE_ENUM(SkillEffectType, None, SlotBuff, Debuff, GainDoubleSPRate, Installation)

/// The effects that a slot can have on its tower. `LENGTH` is the number of values before it.
DEFINE_ENUM(SlotBuffType, None, Prison, SpeedUp, CriticalRateUp, AttackRateUp, LENGTH)

}  // namespace Viza
