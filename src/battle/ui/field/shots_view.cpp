#include "battle/core/towers/normal_tower_base.h"
#include "battle/ui/field/field_graphic.h"
#include "battle/ui/field/pooled_views.h"
#include "core/images/picture_colours.h"
#include "engine/draw/painter.h"
#include "engine/draw/sprite.h"

namespace Viza {

namespace {

/// How a shot is drawn if its BulletLogic::look is `pool`.
struct ShotStyle {
  std::string_view pool;
  const char* picture = nullptr;  // null: a ball of light in the colour of the die's type
  float size = 1;
  float spin = 0;  // degrees per step
};
constexpr ShotStyle kShotStyles[] = {
    {"Bullet/Normal"},
    {"Bullet/KingTower", "shot/cannonball", 1},
    {"Bullet/SmallArrow", "shot/small_arrow", 1},
    {"Bullet/Arrow", "shot/arrow", 0.8f},
    {"Bullet/Boomerang", "shot/boomerang", 0.9f, 24},
    {"Bullet/APA", "shot/railgun", 0.75f},
    {"Bullet/APA2", "shot/railgun", 1.1f},
};

const ShotStyle& FindShotStyle(std::string_view pool) {
  const auto found = std::ranges::find(kShotStyles, pool, &ShotStyle::pool);
  return found == std::end(kShotStyles) ? kShotStyles[0] : *found;
}

/// Returns how far a boomerang is off the straight line. This affects only the picture: the hits don't depend
/// on it.
Vec2 BoomerangOffset(const BulletLogic& shot) {
  const Vec2 toTarget = shot.targetMonster->Position() - shot.MuzzlePosition();
  const float total = std::max(toTarget.Length(), 0.01f);
  const float progress = std::clamp((shot.Position() - shot.MuzzlePosition()).Length() / total, 0.0f, 1.0f);
  const float offset = std::sin(progress * 3.1415927f) * std::min(0.75f * total, 1.0f);
  const Vec2 direction = shot.Direction();
  return Vec2{direction.y, -direction.x} * offset;
}

/// The pictures of a ball of light.
struct LightBallSprites {
  const Sprite glow{"shot/glow"}, core{"shot/core"};
};

void DrawLightBall(Painter& painter, const BulletLogic& shot, float size, float alpha) {
  static const LightBallSprites light;
  const Vec2 head = ToCanvasUnits(shot.Position());
  const Vec2 direction = shot.Direction();
  const float flown = (head - ToCanvasUnits(shot.MuzzlePosition())).Length();
  const auto draw = [&](const Sprite& sprite, float behind, float width, Colour colour) {
    if (behind > flown) return;
    const Vec2 at = head - direction * behind;
    painter.DrawPicture(sprite, {at.x - width / 2, at.y - width / 2, width, width}, colour);
  };
  const Colour colour = ColourOf(shot.color).WithAlpha(alpha);
  draw(light.glow, 52 * size, 26 * size, colour);
  draw(light.glow, 34 * size, 38 * size, colour);
  draw(light.glow, 14 * size, 52 * size, colour);
  draw(light.core, 0, 30 * size, kWhite.WithAlpha(alpha));
}

void DrawShotPicture(Painter& painter, const BulletLogic& shot, const ShotStyle& look, float size,
                     float alpha) {
  const Sprite sprite(look.picture);
  const PaintState before = painter.State();
  PaintState turned = before;
  const Vec2 at = ToCanvasUnits(shot.Position() + (look.spin > 0 ? BoomerangOffset(shot) : Vec2{}));
  const Vec2 direction = shot.Direction();
  const float aim = std::atan2(direction.y, direction.x) * 57.29578f;
  const float turn = look.spin > 0 ? look.spin * static_cast<float>(shot.tick) : aim;
  turned.transform = before.transform * Affine::Of(at, turn, Vec2{1, 1} * (look.size * size));
  painter.SetState(turned);
  const Vec2 spriteSize = sprite.Size();
  painter.DrawPicture(sprite, {-spriteSize.x / 2, -spriteSize.y / 2, spriteSize.x, spriteSize.y},
                      kWhite.WithAlpha(alpha));
  painter.SetState(before);
}

/// Draws the beam and the satellites of a die.
void DrawBeamAndSatellites(Painter& painter, const NormalTowerBase& viza) {
  const VizaLook look = viza.Look();
  const Colour colour = ColourOf(viza.vizaType);
  if (look.beam) {
    const Vec2 points[] = {ToCanvasUnits(look.beam[0]), ToCanvasUnits(look.beam[1])};
    painter.DrawLine(points, 44, colour.WithAlpha(0.3f));
    painter.DrawLine(points, 24, colour.WithAlpha(0.8f));
    painter.DrawLine(points, 10, kWhite);
  }
  static const Sprite satellite("shot/satellite");
  for (const Vec2 position : look.satellites) {
    // A satellite is small and pale while it is above its own board, where it does no damage.
    const bool doesDamage = !viza.player->VizaField.ContainsBounds(position);
    const Vec2 at = ToCanvasUnits(position), spriteSize = satellite.Size() * (doesDamage ? 1 : 0.7f);
    painter.DrawPicture(satellite,
                        {at.x - spriteSize.x / 2, at.y - spriteSize.y / 2, spriteSize.x, spriteSize.y},
                        kWhite.WithAlpha(doesDamage ? 1 : 0.35f));
  }
}

}  // namespace

/// Draws the shots, beams and satellites.
class ShotsView : public FieldGraphic {
 public:
  void Draw(Painter& painter) override {
    if (!battle) return;
    for (const Player* side : battle->sides) {
      for (const VizaField::Slot& slot : side->VizaField.VizaSlots())
        if (slot.viza) DrawBeamAndSatellites(painter, *slot.viza);
      const float size = side->IsPlayerSelf() ? 1 : 0.75f, alpha = side->IsPlayerSelf() ? 1 : 0.7f;
      for (const BulletLogic& shot : side->BulletManager.CurrentBulletLogics()) {
        if (shot.tick == 0) continue;
        const ShotStyle& look = FindShotStyle(shot.look);
        if (look.picture) {
          DrawShotPicture(painter, shot, look, shot.critical ? size * 1.25f : size, alpha);
        } else {
          DrawLightBall(painter, shot, size, alpha);
        }
      }
    }
  }

 private:
  COMPONENT(ShotsView, FieldGraphic)
};
REGISTER_COMPONENT(ShotsView);

}  // namespace Viza
