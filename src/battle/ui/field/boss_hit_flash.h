#pragma once
#include "engine/component.h"
#include "engine/draw/sprite_renderer.h"

namespace Viza {

/// Flashes a boss that was hit, with another colour in each frame. Further hits are ignored until the last
/// colour. Belongs on the flash shape in front of the boss.
class BossHitFlash : public Component {
 public:
  void OnCreated() override { flash = Object().Get<SpriteRenderer>(); }
  void OnLateFrame() override { PlayHitEffect(); }
  void Hit();        // starts the flash
  void SetNormal();  // ends the flash

 private:
  void PlayHitEffect();
  Ref<SpriteRenderer> flash;
  int HitState = 0;  // number of the next colour; 0: at rest
  COMPONENT(BossHitFlash, Component)
};

}  // namespace Viza
