#include "battle/core/towers/normal_tower_base.h"
#include "battle/ui/field/field_graphic.h"
#include "battle/ui/field/pooled_views.h"
#include "core/images/picture_colours.h"
#include "engine/draw/painter.h"

namespace Viza {

/// Draws a line of light between connected dice on neighbouring slots, behind the dice. CrossEffect draws the
/// lines of Cross and RedCross dice.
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
    if (!look.hasHorizontalLine && !look.hasVerticalLine) return;
    const auto& slots = side.VizaField.VizaSlots();  // row by row, three rows
    const Vec2 column = slots[1].centre - slots[0].centre,
               row = slots[slots.size() / 3].centre - slots[0].centre;
    const Colour colour = ColourOf(viza.vizaType);
    const auto draw = [&](Vec2 from, Vec2 to) {
      const Vec2 points[] = {ToCanvasUnits(viza.centre + from), ToCanvasUnits(viza.centre + to)};
      painter.DrawLine(points, 36, colour.WithAlpha(0.5f));
      painter.DrawLine(points, 16, kWhite.WithAlpha(0.85f));
    };
    // The lines lead to the right or down, as seen on the screen.
    if (look.hasHorizontalLine) draw({}, {std::abs(column.x), 0});
    if (look.hasVerticalLine) draw({}, {0, -std::abs(row.y)});
  }
  COMPONENT(VizaLinks, FieldGraphic)
};
REGISTER_COMPONENT(VizaLinks);

}  // namespace Viza
