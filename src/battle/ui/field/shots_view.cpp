#include "battle/core/towers/normal_tower_base.h"
#include "battle/ui/field/field_graphic.h"
#include "battle/ui/field/pooled_views.h"
#include "core/images/colours.h"
#include "engine/draw/painter.h"
#include "engine/draw/sprite.h"

namespace Viza {

namespace {

/// How a shot is drawn if its BulletLogic::look is `pool`.
struct Look {
  std::string_view pool;
  const char* picture = nullptr;  // null: a ball of light in the colour of the die's type
  float size = 1;
  float spin = 0;  // degrees per step
};
constexpr Look kLooks[] = {
    {"Bullet/Normal"},
    {"Bullet/KingTower", "shot/cannonball", 1},
    {"Bullet/SmallArrow", "shot/small_arrow", 1},
    {"Bullet/Arrow", "shot/arrow", 0.8f},
    {"Bullet/Boomerang", "shot/boomerang", 0.9f, 24},
    {"Bullet/APA", "shot/railgun", 0.75f},
    {"Bullet/APA2", "shot/railgun", 1.1f},
};

const Look& LookOf(std::string_view pool) {
  const auto found = std::ranges::find(kLooks, pool, &Look::pool);
  return found == std::end(kLooks) ? kLooks[0] : *found;
}

/// Returns how far a boomerang is off the straight line. This affects only the picture: the hits don't depend
/// on it.
Vec2 Swerve(const BulletLogic& shot) {
  const Vec2 way = shot.targetMonster->Position() - shot.Start();
  const float total = std::max(way.Length(), 0.01f);
  const float share = std::clamp((shot.Position() - shot.Start()).Length() / total, 0.0f, 1.0f);
  const float aside = std::sin(share * 3.1415927f) * std::min(0.75f * total, 1.0f);
  const Vec2 direction = shot.Direction();
  return Vec2{direction.y, -direction.x} * aside;
}

/// The pictures of a ball of light.
struct Light {
  const Sprite glow{"shot/glow"}, core{"shot/core"};
};

void DrawLight(Painter& painter, const BulletLogic& shot, float size, float alpha) {
  static const Light light;
  const Vec2 head = Pixels(shot.Position());
  const Vec2 direction = shot.Direction();
  const float flown = (head - Pixels(shot.Start())).Length();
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

void DrawThing(Painter& painter, const BulletLogic& shot, const Look& look, float size, float alpha) {
  const Sprite sprite(look.picture);
  const PaintState before = painter.State();
  PaintState turned = before;
  const Vec2 at = Pixels(shot.Position() + (look.spin > 0 ? Swerve(shot) : Vec2{}));
  const Vec2 direction = shot.Direction();
  const float aim = std::atan2(direction.y, direction.x) * 57.29578f;
  const float turn = look.spin > 0 ? look.spin * static_cast<float>(shot.tick) : aim;
  turned.place = before.place * Affine::Of(at, turn, Vec2{1, 1} * (look.size * size));
  painter.SetState(turned);
  const Vec2 room = sprite.Size();
  painter.DrawPicture(sprite, {-room.x / 2, -room.y / 2, room.x, room.y}, kWhite.WithAlpha(alpha));
  painter.SetState(before);
}

/// Draws the beam and the satellites of a die.
void DrawLights(Painter& painter, const NormalTowerBase& viza) {
  const VizaLook look = viza.Look();
  const Colour colour = ColourOf(viza.vizaType);
  if (look.beam) {
    const Vec2 points[] = {Pixels(look.beam[0]), Pixels(look.beam[1])};
    painter.DrawLine(points, 44, colour.WithAlpha(0.3f));
    painter.DrawLine(points, 24, colour.WithAlpha(0.8f));
    painter.DrawLine(points, 10, kWhite);
  }
  static const Sprite satellite("shot/satellite");
  for (const Vec2 place : look.satellites) {
    // A satellite is small and pale while it is above its own board, where it does no damage.
    const bool strikes = !viza.player->VizaField.ContainsBounds(place);
    const Vec2 at = Pixels(place), room = satellite.Size() * (strikes ? 1 : 0.7f);
    painter.DrawPicture(satellite, {at.x - room.x / 2, at.y - room.y / 2, room.x, room.y},
                        kWhite.WithAlpha(strikes ? 1 : 0.35f));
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
        if (slot.viza) DrawLights(painter, *slot.viza);
      const float size = side->IsPlayerSelf() ? 1 : 0.75f, alpha = side->IsPlayerSelf() ? 1 : 0.7f;
      for (const BulletLogic& shot : side->BulletManager.CurrentBulletLogics()) {
        if (shot.tick == 0) continue;
        const Look& look = LookOf(shot.look);
        if (look.picture) {
          DrawThing(painter, shot, look, shot.critical ? size * 1.25f : size, alpha);
        } else {
          DrawLight(painter, shot, size, alpha);
        }
      }
    }
  }

 private:
  COMPONENT(ShotsView, FieldGraphic)
};
REGISTER_COMPONENT(ShotsView);

}  // namespace Viza
