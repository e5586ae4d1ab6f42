#pragma once
#include <string_view>

namespace Viza {
enum class NormalTowerSkillType;
}

/// Texts of towers, kings, decks and emoticons.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/towers.inc"
#undef KEY

std::string_view GetNormalTowerSkillTitle(NormalTowerSkillType skill);
std::string_view GetNormalTowerSkillDesc(NormalTowerSkillType skill);

}  // namespace Viza::Texts
