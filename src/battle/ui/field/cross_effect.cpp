#include <numbers>

#include "battle/core/towers/normal_tower_base.h"
#include "battle/ui/field/field_graphic.h"
#include "battle/ui/field/pooled_views.h"
#include "battle/ui/field/rainbow.h"
#include "engine/clock.h"
#include "engine/draw/painter.h"
#include "engine/world.h"
#include "rules/towers/viza_type.h"

namespace Viza {

/// Connects Cross dice that fill a diagonal, and RedCross dice that fill a row or column, with a line behind
/// the dice. All lines change colour together.
class CrossEffect : public FieldGraphic {
 public:
  void OnFrame() override {
    if (!battle) return;
    const float step = World::Current().GetClock().DeltaTime() / kLineOpeningSeconds;
    ForEachCross([&](const NormalTowerBase& cross, LinePairProgress& shown, Vec2, Vec2) {
      const VizaLook look = cross.Look();
      for (std::size_t i = 0; i < shown.size(); ++i) PlayBingo(shown[i], look.isLineFilled[i], step);
    });
  }

  void Draw(Painter& painter) override {
    if (!battle) return;
    constexpr double fxColorInterval = 2, kFullTurn = 2 * std::numbers::pi;
    const Colour now = RainbowColour(World::Current().GetClock().GameTime() * kFullTurn / fxColorInterval);
    ForEachCross([&](const NormalTowerBase& cross, const LinePairProgress& shown, Vec2 first, Vec2 second) {
      if (shown[0] > 0) DrawLine(painter, cross.centre, first, now, shown[0]);
      if (shown[1] > 0) DrawLine(painter, cross.centre, second, now, shown[1]);
    });
  }

 private:
  static constexpr float kLineOpeningSeconds = 0.4f;  // seconds until a new line has its normal width
  using LinePairProgress = std::array<float, 2>;      // progress of each line's opening animation: 0 to 1

  /// Continues the opening animation of a line, or resets it if `isOn` is false.
  static void PlayBingo(float& shown, bool isOn, float step) {
    shown = isOn ? std::min(shown + step, 1.0f) : 0;
  }
  /// Calls `act` for each Cross and RedCross die. Passes the progress of its two lines, and the vector to the
  /// next slot along each line.
  template <class Act>
  void ForEachCross(const Act& act) {
    std::size_t index = 0;
    for (const Player* side : battle->sides) {
      const auto& slots = side->VizaField.VizaSlots();  // row by row, three rows
      m_lineProgress.resize(2 * slots.size());
      const Vec2 column = slots[1].centre - slots[0].centre,
                 row = slots[slots.size() / 3].centre - slots[0].centre;
      for (const VizaField::Slot& slot : slots) {
        LinePairProgress& shown = m_lineProgress[index++];
        const VizaType type = slot.viza ? slot.viza->vizaType : VizaType::None;
        if (type == VizaType::Cross) {
          act(*slot.viza, shown, column - row, column + row);
        } else if (type == VizaType::RedCross) {
          act(*slot.viza, shown, column, row);
        } else {
          shown = {};
        }
      }
    }
  }
  /// Draws a line's part on one slot. The smaller `shown` is, the wider and whiter the part.
  static void DrawLine(Painter& painter, Vec2 at, Vec2 toNextSlot, Colour colour, float shown) {
    const Vec2 points[] = {ToCanvasUnits(at - toNextSlot * 0.5f), ToCanvasUnits(at + toNextSlot * 0.5f)};
    const float fresh = 1 - shown;
    painter.DrawLine(points, 36 + 40 * fresh, Mix(colour, kWhite, fresh).WithAlpha(0.6f));
    painter.DrawLine(points, 16 + 20 * fresh, Mix(colour, kWhite, 0.6f + 0.4f * fresh).WithAlpha(0.9f));
  }

  std::vector<LinePairProgress> m_lineProgress;  // per slot, for both sides
  COMPONENT(CrossEffect, FieldGraphic)
};
REGISTER_COMPONENT(CrossEffect);

}  // namespace Viza
