#include "battle/core/battle.h"
#include "battle/core/towers/king_tower_base.h"
#include "online/rooms/room_value.h"

namespace Viza {
namespace {

/// Sends a wave of frost along the own path.
class FrostNovaSkill : public SkillImpl {
  void OnApplied(KingTowerBase& caster) override {
    const Player& player = *caster.player;
    player.battle.Show(
        {.kind = Cue::Trigger, .name = player.IsPlayerSelf() ? "Fire" : "FireOpponent", .on = &caster});
    if (player.battle.IsMaster())
      player.battle.Instantiate("Installation/Freeze", {player.UserId(), player.battle.GSM->GameTimestamp(),
                                                        0.0f, static_cast<std::uint8_t>(caster.classLevel)});
  }
};
const SkillFactory::Entry<FrostNovaSkill> s_frostNova{VimoSkill::FrostNova};

}  // namespace
}  // namespace Viza
