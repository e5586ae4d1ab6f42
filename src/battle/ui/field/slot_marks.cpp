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
  bool (*isOn)(const VizaField::Slot&);
};

template <SlotBuffType type>
bool HasBuff(const VizaField::Slot& slot) {
  return slot.buff.GetBuff(type) > 0 && (slot.viza || !SlotBuff::NeedVizaForShowing(type));
}
template <VizaBuffType type>
bool HasMark(const VizaField::Slot& slot) {
  return slot.viza && !slot.viza->dragging && slot.viza->vizaBuff.HasBuff(type);
}

constexpr Mark kMarks[] = {
    {"cover/silence", {0, 2}, 1, HasMark<VizaBuffType::Silenced>},
    {"debuff/burning", {-52, -50}, 1, HasMark<VizaBuffType::Fired>},
    {"buff/damage", {-52, 50}, 0.86f, HasBuff<SlotBuffType::AttackRateUp>},
    {"buff/critical", {0, 62}, 0.86f, HasBuff<SlotBuffType::CriticalRateUp>},
    {"buff/speed", {52, 50}, 0.86f, HasBuff<SlotBuffType::SpeedUp>},
    {"cover/prison", {0, 2}, 1.04f, HasBuff<SlotBuffType::Prison>},
};
constexpr std::size_t kCount = std::size(kMarks);

}  // namespace

/// Shows the buffs and debuffs of dice and slots.
class SlotMarks : public FieldGraphic {
 public:
  void OnFrame() override {
    if (!battle) return;
    const float step = World::Current().GetClock().FrameTime() / 0.16f;
    auto shown = m_shown.begin();
    for (const Player* side : battle->sides)
      for (const VizaField::Slot& slot : side->VizaField.VizaSlots()) {
        if (shown == m_shown.end()) shown = m_shown.insert(shown, Shown{});
        for (std::size_t i = 0; i < kCount; ++i) {
          float& share = (*shown)[i];
          share = std::clamp(share + (kMarks[i].isOn(slot) ? step : -2 * step), 0.0f, 1.0f);
        }
        ++shown;
      }
  }

  void Draw(Painter& painter) override {
    if (!battle) return;
    auto shown = m_shown.begin();
    for (const Player* side : battle->sides) {
      const auto& slots = side->VizaField.VizaSlots();
      const float fit = Pixels(slots[1].place - slots[0].place).Length() / 160;
      for (const VizaField::Slot& slot : slots) {
        if (shown == m_shown.end()) return;
        for (std::size_t i = 0; i < kCount; ++i)
          if ((*shown)[i] > 0) DrawMark(painter, kMarks[i], Pixels(slot.place), fit, (*shown)[i]);
        ++shown;
      }
    }
  }

 private:
  using Shown = std::array<float, kCount>;  // progress of each icon's opening animation: 0 to 1

  static void DrawMark(Painter& painter, const Mark& mark, Vec2 slot, float fit, float share) {
    const Sprite sprite(mark.picture);
    // Enlarges the icon in the middle of its animation, as if it fell into place.
    const float overshoot = 1 + 0.5f * std::sin(share * 3.1415927f);
    const Vec2 at = slot + mark.at * fit, room = sprite.Size() * (mark.size * fit * overshoot);
    painter.DrawPicture(sprite, {at.x - room.x / 2, at.y - room.y / 2, room.x, room.y},
                        kWhite.WithAlpha(share));
  }

  std::vector<Shown> m_shown;  // per slot, for both sides
  COMPONENT(SlotMarks, FieldGraphic)
};
REGISTER_COMPONENT(SlotMarks);

}  // namespace Viza
