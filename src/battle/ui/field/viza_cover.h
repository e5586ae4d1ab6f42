#pragma once
#include "engine/draw/sprite_renderer.h"

namespace Viza {

/// Darkens a die that can't be used at the moment. Fades in and out.
class VizaCover : public SpriteRenderer {
 public:
  void SetDarkened(bool isOn);
  void OnFrame() override;

 private:
  static constexpr float maxCoverAlpha = 0.5f;
  bool On = false;
  COMPONENT(VizaCover, SpriteRenderer)
};

}  // namespace Viza
