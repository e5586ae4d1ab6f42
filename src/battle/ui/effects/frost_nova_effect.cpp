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
  void Show(const IInstallation& wave) override {
    Object().SetLocalPosition(ToCanvasUnits(wave.position));
    const Vec2 apart = wave.positionOnPartnersPath - wave.position;
    partnerPicture->SetLocalPosition(ToCanvasUnits(apart));
    partnerPicture->SetActive(apart.Length() > 0.01f);
  }
  void Play(const Cue& hit) override { HitEffect(hit.at); }
  void HitEffect(Vec2 at) {
    hitEffect->Object().SetLocalPosition(ToCanvasUnits(at) - Object().LocalPosition());
    hitEffect->OnEnabled();
  }

 private:
  Ref<Particles> hitEffect;
  Ref<SceneObject> partnerPicture;  // the picture on the partner's path; hidden where both paths are the same
  COMPONENT(FrostNovaEffect, Component, hitEffect, partnerPicture)
};
REGISTER_COMPONENT(FrostNovaEffect);

}  // namespace Viza
