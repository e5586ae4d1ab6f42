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
static Vec2 OffsetOf(const Monster& monster, bool isGreat) {
  constexpr float kAside = 64, kLine = 44;
  const Vec2 along = monster.Direction(), aside{-along.y, along.x};
  const auto& slots = monster.player->VizaField.VizaSlots();
  const Vec2 way = slots[slots.size() / 2].place - monster.Position();
  const Vec2 inwards = aside * (aside.x * way.x + aside.y * way.y < 0 ? -1.0f : 1.0f);
  if (!isGreat) return inwards * kAside;
  const bool isUpright = std::abs(inwards.x) > std::abs(inwards.y);
  return isUpright ? inwards * (kAside + 12) + Vec2{0, kLine} : inwards * (kAside + kLine);
}

Vec2 EffectText::PlaceOf(const Cue& cue) {
  const auto* monster = dynamic_cast<const Monster*>(cue.on);
  if (!monster || !monster->IsAlive()) return cue.at;
  const bool isGreat = std::string_view(cue.name) == "Text/CriticalDamage";
  return monster->Position() + OffsetOf(*monster, isGreat) * (1 / Canvas::kUnitsPerWorldUnit);
}

void EffectText::Play(const Cue& cue) {
  m_monster = dynamic_cast<const Monster*>(cue.on);
  worldText->SetNumber(cue.number, sign.empty() ? '\0' : sign[0]);
  if (!m_monster) return StayOnScreen();
  m_life = m_monster->Id();
  const bool isOurs = m_monster->player->IsPlayerSelf();
  m_offset = OffsetOf(*m_monster, worldText->golden);
  Object().scale = Vec2{1, 1} * (isOurs ? 1 : 0.8f);
  Object().SetLocalPosition(Pixels(m_monster->Position()) + m_offset);
}

/// Moves a number that doesn't belong to a monster, such as gained SP, to where it is visible. Near a path,
/// the edge of the screen may cut it off. Between the two paths of a duel, the counters of killed monsters
/// would cover it.
void EffectText::StayOnScreen() {
  constexpr float kMost = 440, kOwnRoad = 90, kBelowCounters = -128;
  const Vec2 place = Object().LocalPosition();
  const auto* views = Object().GetAbove<BattleViews>();
  const bool isDuel = views && views->battle && !views->battle->IsCoopLike();
  const bool risesBehindCounters = isDuel && place.y > kBelowCounters && place.y < kOwnRoad;
  Object().SetLocalPosition(
      {std::clamp(place.x, -kMost, kMost), risesBehindCounters ? kBelowCounters : place.y});
}

void EffectText::OnFrame() {
  if (m_monster && m_monster->IsAlive() && m_monster->Id() == m_life)
    Object().SetLocalPosition(Pixels(m_monster->Position()) + m_offset);
}

}  // namespace Viza
