#include "battle/core/towers/normal_tower_base.h"
#include "battle/ui/field/field_graphic.h"
#include "battle/ui/field/pictures.h"
#include "core/images/colours.h"
#include "engine/draw/painter.h"

namespace Viza {

/// Light between dice that strengthen each other, below them.
class VizaLinks : public FieldGraphic {
 public:
  void Draw(Painter& painter) override {
    if (!battle) return;
    for (const Player* side : battle->sides)
      for (const VizaField::Slot& slot : side->VizaField.VizaSlots())
        if (slot.viza) DrawLinks(painter, *side, *slot.viza);
  }

 private:
  static void DrawLinks(Painter& painter, const Player& side, const NormalTowerBase& viza) {
    const VizaLook look = viza.Look();
    if (!look.horizontal && !look.vertical) return;
    const auto& slots = side.VizaField.VizaSlots();  // row by row, three rows
    const Vec2 column = slots[1].place - slots[0].place, row = slots[slots.size() / 3].place - slots[0].place;
    const Colour colour = ColourOf(viza.vizaType);
    const auto draw = [&](Vec2 from, Vec2 to) {
      const Vec2 points[] = {Pixels(viza.place + from), Pixels(viza.place + to)};
      painter.DrawLine(points, 36, colour.WithAlpha(0.5f));
      painter.DrawLine(points, 16, kWhite.WithAlpha(0.85f));
    };
    const auto drawThrough = [&](Vec2 way) { draw(way * -0.5f, way * 0.5f); };
    if (viza.vizaType == VizaType::Cross) {
      if (look.horizontal) drawThrough(column - row);
      if (look.vertical) drawThrough(column + row);
    } else if (viza.vizaType == VizaType::RedCross) {
      if (look.horizontal) drawThrough(column);
      if (look.vertical) drawThrough(row);
    } else {  // to the neighbour on the screen's right, or below
      if (look.horizontal) draw({}, {std::abs(column.x), 0});
      if (look.vertical) draw({}, {0, -std::abs(row.y)});
    }
  }
  COMPONENT(VizaLinks, FieldGraphic)
};
REGISTER_COMPONENT(VizaLinks);

}  // namespace Viza
