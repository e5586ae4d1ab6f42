#include "battle/ui/field/battle_sounds.h"

#include <string_view>

#include "battle/core/monsters/monster.h"
#include "battle/core/player.h"
#include "core/sound/play_sound.h"

namespace Viza {

void PlayEffectSound(const Cue& cue) {
  static constexpr std::pair<std::string_view, const char*> kSounds[] = {
      {"Text/NormalDamage", "Hit"},
      {"Text/CriticalDamage", "HitCritical"},
      {"Effect/DeadMonsterNormal", "Kill"},
      {"Text/GainedSP", "SoulGained"},
      {"Text/GainedSPBySouler", "SoulGained"},
      {"Text/BossHeal", "CureExplosion"},
  };
  for (const auto& [seen, heard] : kSounds) {
    if (seen != cue.name) continue;
    const auto* monster = dynamic_cast<const Monster*>(cue.shownOn);
    PlaySound(heard, monster && !monster->player->IsPlayerSelf() ? 0.5f : 1);
  }
}

}  // namespace Viza
