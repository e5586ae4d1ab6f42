#include "battle/ui/effects/effect_text.h"

#include <algorithm>

#include "battle/core/monsters/monster.h"
#include "battle/core/player.h"
#include "battle/ui/field/battle_views.h"

namespace Viza {

REGISTER_COMPONENT(EffectBase);
REGISTER_COMPONENT(EffectText);

/// Returns the position of a damage or healing number, relative to its monster. The number appears on the
/// side of the path that faces the board, where no monsters walk. Critical hits appear farther from the path.
/// Where the path is vertical, they also appear higher.
static Vec2 GetNumberOffset(const Monster& monster, bool isCritical) {
  constexpr float kDistanceFromPath = 64, kLineHeight = 44;
  const Vec2 along = monster.Direction(), sideways{-along.y, along.x};
  const auto& slots = monster.player->VizaField.VizaSlots();
  const Vec2 towardsBoard = slots[slots.size() / 2].centre - monster.Position();
  const Vec2 inwards =
      sideways * (sideways.x * towardsBoard.x + sideways.y * towardsBoard.y < 0 ? -1.0f : 1.0f);
  if (!isCritical) return inwards * kDistanceFromPath;
  const bool isPathVertical = std::abs(inwards.x) > std::abs(inwards.y);
  return isPathVertical ? inwards * (kDistanceFromPath + 12) + Vec2{0, kLineHeight}
                        : inwards * (kDistanceFromPath + kLineHeight);
}

Vec2 EffectText::PositionOf(const Cue& cue) {
  const auto* monster = dynamic_cast<const Monster*>(cue.shownOn);
  if (!monster || !monster->IsAlive()) return cue.at;
  const bool isCritical = std::string_view(cue.name) == "Text/CriticalDamage";
  return monster->Position() + GetNumberOffset(*monster, isCritical) * (1 / Canvas::kUnitsPerWorldUnit);
}

void EffectText::Play(const Cue& cue) {
  m_monster = dynamic_cast<const Monster*>(cue.shownOn);
  worldText->SetNumber(cue.number, sign.empty() ? '\0' : sign[0]);
  if (!m_monster) return MoveToVisiblePosition();
  const bool isOurs = m_monster->player->IsPlayerSelf();
  m_offset = GetNumberOffset(*m_monster, worldText->golden);
  Object().scale = Vec2{1, 1} * (isOurs ? 1 : 0.8f);
  Object().SetLocalPosition(ToCanvasUnits(m_monster->Position()) + m_offset);
}

/// Moves a number that doesn't belong to a monster, such as gained SP, to where it is visible. Near a path,
/// the edge of the screen may cut it off. Between the two paths of a duel, the counters of killed monsters
/// would cover it.
void EffectText::MoveToVisiblePosition() {
  constexpr float kMaxX = 440, kOwnRoadY = 90, kBelowCountersY = -128;
  const Vec2 position = Object().LocalPosition();
  const auto* views = Object().GetHereOrAbove<BattleViews>();
  const bool isDuel = views && views->battle && !views->battle->IsCoopLike();
  const bool risesBehindCounters = isDuel && position.y > kBelowCountersY && position.y < kOwnRoadY;
  Object().SetLocalPosition(
      {std::clamp(position.x, -kMaxX, kMaxX), risesBehindCounters ? kBelowCountersY : position.y});
}

void EffectText::OnFrame() {
  if (m_monster && m_monster->IsAlive())
    Object().SetLocalPosition(ToCanvasUnits(m_monster->Position()) + m_offset);
}

}  // namespace Viza
