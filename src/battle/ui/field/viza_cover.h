#pragma once
#include "engine/draw/sprite_renderer.h"

namespace Viza {

/// Darkens a die, for example while it is in prison. Fades in and out.
class VizaCover : public SpriteRenderer {
 public:
  void Show(bool isOn);
  void OnFrame() override;

 private:
  static constexpr float maxCoverAlpha = 0.5f;
  bool On = false;
  COMPONENT(VizaCover, SpriteRenderer)
};

}  // namespace Viza
