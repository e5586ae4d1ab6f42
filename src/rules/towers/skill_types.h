#pragma once
#include <cstdint>

#include "engine/describe.h"

namespace Viza {

/// The skills of king towers. Stored and sent as one byte.
enum class VimoSkill : std::uint8_t { None, EncourageTower, DoubleSP, FrostNova };
DESCRIBE_ENUM(VimoSkill, None, EncourageTower, DoubleSP, FrostNova)

DEFINE_ENUM(SkillCategory, Passive, Active)

DEFINE_ENUM(SkillEffectType, None, SlotBuff, Debuff, GainDoubleSPRate, Installation)

/// What a buff changes for the tower on its slot; LENGTH is their count.
DEFINE_ENUM(SlotBuffType, None, Prison, SpeedUp, CriticalRateUp, AttackRateUp, LENGTH)

}  // namespace Viza
