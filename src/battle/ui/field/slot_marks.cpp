#include "battle/core/towers/normal_tower_base.h"
#include "battle/ui/field/field_graphic.h"
#include "battle/ui/field/pooled_views.h"
#include "engine/clock.h"
#include "engine/draw/painter.h"
#include "engine/world.h"

namespace Viza {

namespace {

/// An icon at the edge of a slot, or a cover over the whole slot.
struct Mark {
  const char* picture;
  Vec2 at;  // offset from the slot's centre, for slots that are 160 apart
  float size;
  bool (*isActive)(const VizaField::Slot&);
};

template <SlotBuffType type>
bool HasSlotBuff(const VizaField::Slot& slot) {
  return slot.buff.GetBuff(type) > 0 && (slot.viza || !SlotBuff::NeedVizaForShowing(type));
}
template <VizaBuffType type>
bool HasDieBuff(const VizaField::Slot& slot) {
  return slot.viza && !slot.viza->dragging && slot.viza->vizaBuff.HasBuff(type);
}

constexpr Mark kMarks[] = {
    {"cover/silence", {0, 2}, 1, HasDieBuff<VizaBuffType::Silenced>},
    {"debuff/burning", {-52, -50}, 1, HasDieBuff<VizaBuffType::Fired>},
    {"buff/damage", {-52, 50}, 0.86f, HasSlotBuff<SlotBuffType::AttackRateUp>},
    {"buff/critical", {0, 62}, 0.86f, HasSlotBuff<SlotBuffType::CriticalRateUp>},
    {"buff/speed", {52, 50}, 0.86f, HasSlotBuff<SlotBuffType::SpeedUp>},
    {"cover/prison", {0, 2}, 1.04f, HasSlotBuff<SlotBuffType::Prison>},
};
constexpr std::size_t kMarkCount = std::size(kMarks);

}  // namespace

/// Shows the buffs and debuffs of dice and slots.
class SlotMarks : public FieldGraphic {
 public:
  void OnFrame() override {
    if (!battle) return;
    const float step = World::Current().GetClock().DeltaTime() / 0.16f;
    auto shown = m_markProgress.begin();
    for (const Player* side : battle->sides)
      for (const VizaField::Slot& slot : side->VizaField.VizaSlots()) {
        if (shown == m_markProgress.end()) shown = m_markProgress.insert(shown, MarkProgress{});
        for (std::size_t i = 0; i < kMarkCount; ++i) {
          float& progress = (*shown)[i];
          progress = std::clamp(progress + (kMarks[i].isActive(slot) ? step : -2 * step), 0.0f, 1.0f);
        }
        ++shown;
      }
  }

  void Draw(Painter& painter) override {
    if (!battle) return;
    auto shown = m_markProgress.begin();
    for (const Player* side : battle->sides) {
      const auto& slots = side->VizaField.VizaSlots();
      const float boardScale = ToCanvasUnits(slots[1].centre - slots[0].centre).Length() / 160;
      for (const VizaField::Slot& slot : slots) {
        if (shown == m_markProgress.end()) return;
        for (std::size_t i = 0; i < kMarkCount; ++i)
          if ((*shown)[i] > 0)
            DrawMark(painter, kMarks[i], ToCanvasUnits(slot.centre), boardScale, (*shown)[i]);
        ++shown;
      }
    }
  }

 private:
  using MarkProgress = std::array<float, kMarkCount>;  // progress of each icon's opening animation: 0 to 1

  static void DrawMark(Painter& painter, const Mark& mark, Vec2 slot, float boardScale, float progress) {
    const Sprite sprite(mark.picture);
    // Enlarges the icon in the middle of its animation, as if it fell into place.
    const float overshoot = 1 + 0.5f * std::sin(progress * 3.1415927f);
    const Vec2 at = slot + mark.at * boardScale,
               iconSize = sprite.Size() * (mark.size * boardScale * overshoot);
    painter.DrawPicture(sprite, {at.x - iconSize.x / 2, at.y - iconSize.y / 2, iconSize.x, iconSize.y},
                        kWhite.WithAlpha(progress));
  }

  std::vector<MarkProgress> m_markProgress;  // per slot, for both sides
  COMPONENT(SlotMarks, FieldGraphic)
};
REGISTER_COMPONENT(SlotMarks);

}  // namespace Viza
