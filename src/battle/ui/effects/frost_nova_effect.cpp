#include "battle/core/monsters/installation.h"
#include "battle/ui/field/pictures.h"
#include "core/sound/play_sound.h"
#include "engine/draw/particles.h"

namespace Viza {

/// The king's wave of frost on its way along the road; snow bursts from it where it meets a monster.
class FrostNovaEffect : public ViewOf<IInstallation> {
 public:
  void OnEnabled() override { PlaySound("KingSkillFrostNova"); }
  void OnDisabled() override { PlaySound("KingSkillFrostNovaEnd"); }
  void Show(const IInstallation& wave) override { Object().SetLocalPosition(Pixels(wave.position)); }
  void Play(const Cue&) override { HitEffect(); }
  void HitEffect() { hitEffect->OnEnabled(); }

 private:
  Ref<Particles> hitEffect;
  COMPONENT(FrostNovaEffect, Component, hitEffect)
};
REGISTER_COMPONENT(FrostNovaEffect);

}  // namespace Viza
