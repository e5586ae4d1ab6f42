#include "battle/ui/effects/cue_effect.h"
#include "engine/draw/particles.h"
#include "engine/draw/sprite_renderer.h"

namespace Viza {

/// Scales an explosion to its range. Its colour shows how much the attacking die was powered up.
class FxExplosionVariation : public Component, public ICueEffect {
 public:
  void Play(const Cue& cue) override { SetRange(cue.volumeOrScale, static_cast<int>(cue.number)); }
  void SetRange(float range, int powerUp) {
    const float size =
        std::clamp(baseExplosionSize * range / 0.8f, baseExplosionSize / 0.8f, 2 * baseExplosionSize / 0.8f);
    Object().scale = {size, size};
    const float heat = std::clamp(static_cast<float>(powerUp) * 0.25f, 0.0f, 1.0f);
    fire->colour = Mix(baseColor, powerfulColor, heat);
  }

 private:
  float baseExplosionSize = 1;
  Colour baseColor, powerfulColor;
  Ref<SortedGraphic> fire;
  COMPONENT(FxExplosionVariation, Component, baseExplosionSize, baseColor, powerfulColor, fire)
};
REGISTER_COMPONENT(FxExplosionVariation);

}  // namespace Viza
