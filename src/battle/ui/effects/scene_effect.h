#pragma once
#include "engine/motion/animator.h"

namespace Viza {

/// Animates the objects on the battlefield when a battle begins, when a king is hit, and at the end.
class SceneEffect : public Component {
 public:
  /// Returns the effect of the current battle scene, or null if there is none.
  static SceneEffect* Find();
  void OnCreated() override { animator = Object().Get<Animator>(); }
  void SetIntro() { SetTrigger("Intro"); }
  void SetOutro() { SetTrigger("Outro"); }
  void OnPlayerHit();
  void SetTrigger(std::string_view name) { animator->SetTrigger(name); }

 private:
  Ref<Animator> animator;
  COMPONENT(SceneEffect, Component)
};

}  // namespace Viza
