#include "battle/core/monsters/installation.h"
#include "battle/ui/field/pooled_views.h"
#include "core/sound/play_sound.h"
#include "engine/draw/particles.h"

namespace Viza {

/// The wave of a king's frost skill, which moves along the path. Snow bursts where it hits a monster.
class FrostNovaEffect : public ViewOf<IInstallation> {
 public:
  void OnEnabled() override { PlaySound("KingSkillFrostNova"); }
  void OnDisabled() override { PlaySound("KingSkillFrostNovaEnd"); }
  void Show(const IInstallation& wave) override { Object().SetLocalPosition(ToCanvasUnits(wave.position)); }
  void Play(const Cue&) override { HitEffect(); }
  void HitEffect() { hitEffect->OnEnabled(); }

 private:
  Ref<Particles> hitEffect;
  COMPONENT(FrostNovaEffect, Component, hitEffect)
};
REGISTER_COMPONENT(FrostNovaEffect);

}  // namespace Viza
