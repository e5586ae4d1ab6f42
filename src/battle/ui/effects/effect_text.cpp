#include "battle/ui/effects/effect_text.h"

#include <algorithm>

#include "battle/core/player.h"
#include "battle/monsters/monster.h"
#include "battle/ui/field/pictures.h"

namespace Viza {

REGISTER_COMPONENT(EffectBase);
REGISTER_COMPONENT(EffectText);

/// Numbers rise on the board's side of the road, where nobody walks; great ones further in.
static Vec2 Inwards(const Monster& monster) {
  const Vec2 along = monster.currentDir, aside{-along.y, along.x};
  const auto& slots = monster.player->VizaField.VizaSlots();
  const Vec2 way = slots[slots.size() / 2].place - monster.Position();
  return aside * (aside.x * way.x + aside.y * way.y < 0 ? -1.0f : 1.0f);
}

void EffectText::Play(const Cue& cue) {
  m_monster = dynamic_cast<const Monster*>(cue.on);
  worldText->SetNumber(cue.number, sign.empty() ? '\0' : sign[0]);
  if (!m_monster) return StayOnScreen();
  m_life = m_monster->Id();
  const bool isOurs = m_monster->player->IsPlayerSelf();
  const float roomForBoss = m_monster->monsterType == MonsterType::Boss ? 1.5f : 1;
  m_offset = Inwards(*m_monster) * ((worldText->golden ? 104.0f : 64.0f) * roomForBoss);
  Object().scale = Vec2{1, 1} * (isOurs ? 1 : 0.8f);
  Object().SetLocalPosition(Pixels(m_monster->Position()) + m_offset);
}

/// Roads run along the screen's edge, where a gain would be cut off.
void EffectText::StayOnScreen() {
  constexpr float kMost = 440;
  const Vec2 place = Object().LocalPosition();
  Object().SetLocalPosition({std::clamp(place.x, -kMost, kMost), place.y});
}

void EffectText::OnFrame() {
  if (m_monster && m_monster->IsAlive() && m_monster->Id() == m_life)
    Object().SetLocalPosition(Pixels(m_monster->Position()) + m_offset);
}

}  // namespace Viza
