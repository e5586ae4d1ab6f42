#include "battle/core/monsters/aid.h"
#include "battle/ui/field/pooled_views.h"
#include "core/images/picture_names.h"
#include "engine/draw/sprite_renderer.h"

namespace Viza {

/// Shows an aid's projectile and the crosshair on its target, if it has them.
class AidView : public ViewOf<Aid> {
 public:
  void Show(const Aid& aid) override {
    const Aid::Flight flight = aid.GetFlight();
    ShowPart(*projectile, flight.projectile, m_projectilePool);
    projectile->Object().SetLocalPosition(ClampToScreenWidth(ToCanvasUnits(flight.position)));
    projectile->Object().scale = {flight.scale, flight.scale};
    projectile->Object().rotation = flight.rotationDegrees;
    ShowPart(*crosshair, flight.crosshair, m_crosshairPool);
    crosshair->Object().Parent()->SetLocalPosition(ToCanvasUnits(flight.target));
  }

 private:
  /// Limits the horizontal position, so that the projectile stays on the screen.
  static Vec2 ClampToScreenWidth(Vec2 position) {
    constexpr float kMaxX = 480;
    return {std::clamp(position.x, -kMaxX, kMaxX), position.y};
  }
  /// Shows a projectile or crosshair, such as the picture aid/erase_crosshair for "Crosshair/EraseCrosshair".
  /// Hides the part if `pool` is null.
  static void ShowPart(SpriteRenderer& part, const char* pool, const char*& shown) {
    if (std::exchange(shown, pool) == pool) return;
    part.Object().SetActive(pool != nullptr);
    if (!pool) return;
    const std::string_view path = pool;
    part.sprite = PictureNames::InFolder("aid", path.substr(path.find('/') + 1));
  }

  Ref<SpriteRenderer> projectile, crosshair;
  const char *m_projectilePool = "", *m_crosshairPool = "";
  COMPONENT(AidView, Component, projectile, crosshair)
};
REGISTER_COMPONENT(AidView);

}  // namespace Viza
