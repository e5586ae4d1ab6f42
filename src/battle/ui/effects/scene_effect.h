#pragma once
#include "engine/motion/animator.h"

namespace Viza {

/// Moves the whole field: it opens when a battle begins, jolts when a king is hit, and sinks back at
/// the end.
class SceneEffect : public Component {
 public:
  /// That of the battle being played; null where only parts of a battle are shown.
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
