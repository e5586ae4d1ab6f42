#pragma once
#include "engine/draw/sprite_renderer.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// The cannon of a king. It turns towards approaching monsters, and recoils when it fires.
class KingTowerSupport : public Component {
 public:
  /// Returns the picture of a side's cannon. The far side's cannon points down the screen. It has a picture
  /// of its own, so that it is still lit from above.
  static const char* GetSupportSprite(Owner owner);
  void SetCannonSprite(Owner owner) { barrel->sprite = GetSupportSprite(owner); }
  void SetAngle(float degrees) { Object().rotation = degrees; }  // 0 is up
  void PlayFireAnimation() { m_recoil = 1; }
  void OnFrame() override;

 private:
  Ref<SpriteRenderer> barrel;
  float m_recoil = 0;
  COMPONENT(KingTowerSupport, Component, barrel)
};

}  // namespace Viza
