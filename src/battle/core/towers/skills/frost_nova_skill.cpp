#include "battle/core/battle.h"
#include "battle/core/towers/skill_caster.h"
#include "online/rooms/room_value.h"

namespace Viza {
namespace {

/// Sends a wave of frost along the caster's path.
class FrostNovaSkill : public SkillImpl {
  void OnApplied(ISkillCaster& caster) override {
    const Player& player = caster.CastPlayer();
    caster.PlayCastingAnimation(player.IsPlayerSelf() ? "Fire" : "FireOpponent");
    if (player.battle.IsMaster())
      player.battle.Instantiate("Installation/Freeze",
                                {player.UserId(), player.battle.GSM->GameTimestamp(), 0.0f,
                                 static_cast<std::uint8_t>(caster.CasterLevel())});
  }
};
const SkillFactory::Registration<FrostNovaSkill> s_frostNova{VimoSkill::FrostNova};

}  // namespace
}  // namespace Viza
