#include "engine/clock.h"
#include "engine/draw/painter.h"
#include "engine/draw/sorted_graphic.h"
#include "engine/motion/curve.h"
#include "engine/world.h"

namespace Viza {

/// Bubbles that swell and burst, one after the other, on a monster with a virus.
class VirusDebuffSimpleParticle : public SortedGraphic {
 public:
  void Draw(Painter& painter) override {
    static const Sprite bubble("debuff/bubble");
    static const Curve sizeCurve{{0, 0.2f}, {0.6f, 1}, {1, 1.25f}},
        alphaCurve{{0, 0}, {0.2f, 1}, {0.7f, 0.9f}, {1, 0}};
    constexpr float kBubbleSeconds = 0.9f, kBubbleIntervalSeconds = 0.3f, kMaxDistance = 30;
    constexpr int kBubbleCount = 3;
    for (int i = 0; i < kBubbleCount; ++i) {
      const double since =
          World::Current().GetClock().GameTime() - kBubbleIntervalSeconds * static_cast<float>(i);
      if (since < 0) continue;
      const auto share = static_cast<float>(std::fmod(since / kBubbleSeconds, 1));
      // Each bubble appears at another place than the one before it.
      const auto round = static_cast<unsigned>(since / kBubbleSeconds) * 7 + static_cast<unsigned>(i) * 3;
      const float angle = static_cast<float>(round % 12) * 0.5236f;
      const Vec2 at = Vec2{std::cos(angle), std::sin(angle)} * kMaxDistance;
      const float size = 30 * sizeCurve(share);
      painter.DrawPicture(bubble, {at.x - size / 2, at.y - size / 2, size, size},
                          colour.WithAlpha(alphaCurve(share)));
    }
  }

 private:
  COMPONENT(VirusDebuffSimpleParticle, SortedGraphic)
};
REGISTER_COMPONENT(VirusDebuffSimpleParticle);

}  // namespace Viza
