#pragma once
#include "engine/component.h"
#include "engine/draw/sprite_renderer.h"

namespace Viza {

/// Bosses answer a hit in their own way: red, black, white and half white, one colour a frame. Until the last
/// of them another hit changes nothing. Stands on the light shape that lies over the boss.
class BossHitFlash : public Component {
 public:
  void OnCreated() override { flash = Object().Get<SpriteRenderer>(); }
  void OnLateFrame() override { PlayHitEffect(); }
  void Hit();
  void SetNormal();

 private:
  void PlayHitEffect();
  Ref<SpriteRenderer> flash;
  int HitState = 0;  // the next colour; 0: at rest
  COMPONENT(BossHitFlash, Component)
};

}  // namespace Viza
