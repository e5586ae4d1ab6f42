#pragma once
#include "engine/draw/image.h"
#include "engine/motion/animator.h"
#include "rules/towers/tower_types.h"

namespace Viza {

/// A king in the ending sequence of a duel, in which both kings fire.
class EndingSequenceKingTower : public Component {
 public:
  void Setup(KingTowerType king);
  void PlayCannon() { cannonAnimation->SetTrigger("fireCannon"); }

 private:
  Ref<Image> body, bulletImage;
  Ref<Animator> cannonAnimation;
  COMPONENT(EndingSequenceKingTower, Component, body, bulletImage, cannonAnimation)
};

}  // namespace Viza
