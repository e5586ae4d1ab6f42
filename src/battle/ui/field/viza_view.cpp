#include "battle/ui/field/viza_view.h"

#include "battle/core/player.h"
#include "battle/ui/field/battle_views.h"
#include "battle/ui/field/rainbow.h"
#include "core/images/colours.h"
#include "core/images/picture_names.h"
#include "engine/clock.h"
#include "engine/world.h"
#include "rules/constants/board.h"
#include "rules/constants/display.h"
#include "rules/towers/viza_type.h"

namespace Viza {

REGISTER_COMPONENT(VizaView);

// Tint of the opponent's or partner's dice, so that the player's own stand out.
static constexpr Colour kFar = Colour::Bytes(0xD8, 0xCE, 0xEE);
// Pips are drawn farther apart than the points where shots start.
static constexpr float kSpread = 1.22f;

void VizaView::Show(const NormalTowerBase& viza) {
  if (!viza.dragging) Object().SetLocalPosition(Pixels(viza.place));
  if (m_isRaised != viza.dragging) BringToFront(viza.dragging);
  const VizaLook look = viza.Look();
  if (m_type != viza.vizaType || m_pips != viza.dotCount || m_face != look.face) SetSprites(viza, look.face);
  cover->Show(viza.IsCovered());
  // At least the normal size, because the scale of an imprisoned die doesn't return to 1.
  const float size = viza.IsPrisoner() ? std::max(1.0f, viza.scale) : viza.scale;
  Object().scale = Vec2{1, 1} * (size * m_fit);
  cannon->rotation = viza.CannonAngle();
  ShowStrength(look);
  ShowMotion(*viza.player, look);
}

void VizaView::SetSprites(const NormalTowerBase& viza, int ofFace) {
  m_type = viza.vizaType;
  m_pips = viza.dotCount;
  m_face = ofFace;
  std::string name = PictureNames::Named("tower", m_type);
  if (const std::string other = name + "_face" + std::to_string(m_face); Sprite::Exists(other)) name = other;
  face->sprite = cover->sprite = name;
  emblem->sprite = name + "_lit";
  glow->colour = clock->colour = lights->colour = ColourOf(m_type);
  face->colour = viza.player->IsPlayerSelf() ? kWhite : kFar;
  if (const auto* views = Object().GetAbove<BattleViews>())
    cover->colour = views->FieldColor().WithAlpha(cover->colour.a);
  const auto& slots = viza.player->VizaField.VizaSlots();
  m_fit = Pixels(slots[1].place - slots[0].place).Length() / 160;
  const bool isFull = m_pips == Constants::maxDotCount;
  cannon->SetActive(viza.HasCannon());
  cannon->scale = Vec2{1, 1} * (isFull ? 1 : 0.85f);
  barrel->order = Constants::vizaSortingOrder2 + (isFull ? 1 : -1);  // behind the pips, except on a full die
  barrel->colour = (isFull && m_face == 0 ? ColourOf(m_type) : kWhite) * face->colour;
  m_isRainbow = false;
  for (std::size_t i = 0; i < dots.size(); ++i) {
    const bool isShown = isFull ? i == 6 : static_cast<int>(i) < m_pips;
    dots[i]->Object().SetActive(isShown);
    if (!isShown) continue;
    dots[i]->sprite = name + (isFull ? "_max" : "_pip");
    dots[i]->colour = face->colour;
    dots[i]->Object().SetLocalPosition(Pixels(viza.DotPosition(static_cast<int>(i))) * kSpread);
  }
}

/// Draws the die in front of the others while it is dragged.
void VizaView::BringToFront(bool isDragged) {
  m_isRaised = isDragged;
  std::vector<SortedGraphic*> parts;
  Object().GetAllBelow(parts, true);
  for (SortedGraphic* part : parts)
    if (part->order >= Constants::minVizaSortingOrder && part->order <= Constants::maxVizaSortingOrder)
      part->layer = isDragged ? SortingLayer::Game : SortingLayer::VizaField;
}

/// Makes the pips cycle through the colours if `isOn` is true.
void VizaView::ShowRainbow(bool isOn) {
  if (!isOn) return;
  const bool isFull = m_pips == Constants::maxDotCount;
  if (!std::exchange(m_isRainbow, true))
    for (const auto& dot : dots) dot->sprite = isFull ? "tower/rainbow_max" : "tower/rainbow_pip";
  double turn = World::Current().GetClock().GameTime() * 2;
  for (const auto& dot : dots) dot->colour = Rainbow(turn++) * face->colour;
}

void VizaView::ShowStrength(const VizaLook& look) {
  ShowRainbow(look.rainbow);
  clock->Object().SetActive(look.clock > 0);
  if (look.clock > 0) clock->UpdateTimer(look.clock, look.clockStep);
  const float strength = look.strong || look.skillActive ? 1 : std::clamp(look.gauge, 0.0f, 1.0f);
  if (std::exchange(m_strength, strength) != strength || strength == 1) {
    const float pulse =
        0.85f + 0.15f * static_cast<float>(std::sin(World::Current().GetClock().GameTime() * 5));
    emblem->colour.a = strength;
    glow->colour.a = strength * (look.skillActive ? 1 : 0.75f) * pulse;
    emblem->Object().SetActive(strength > 0.02f);
    glow->Object().SetActive(strength > 0.02f);
  }
  lamps->Object().SetActive(look.lamps != 0);
  lamps->SetGauge(look.lamps, look.lampsInRow);
  if (std::exchange(m_number, look.number) == look.number) return;
  numberText->Object().SetActive(look.number != 0);
  numberText->SetNumber(look.number);
  m_counted = 1;
}

void VizaView::Play(const Cue& cue) {
  const std::string_view name = cue.name;
  if (!name.starts_with("dot")) return animator->SetTrigger(name);
  const auto dot = static_cast<std::size_t>(m_pips == Constants::maxDotCount ? 6 : cue.number);
  if (dot < m_fired.size()) m_fired[dot] = 1;
}

void VizaView::OnFrame() {
  const float fading = World::Current().GetClock().FrameTime() / 0.16f;
  float recoil = 0;
  for (std::size_t i = 0; i < dots.size(); ++i) {
    if (m_fired[i] <= 0) continue;
    m_fired[i] = std::max(0.0f, m_fired[i] - fading);
    const float size = 1 + 0.3f * m_fired[i];
    dots[i]->Object().scale = {size, size};
    recoil = std::max(recoil, m_fired[i]);
  }
  barrel->Object().SetLocalPosition({0, -12 * recoil});
  if (m_counted <= 0) return;
  m_counted = std::max(0.0f, m_counted - fading);
  numberText->Object().scale = Vec2{1, 1} * (1 + 0.5f * m_counted);
}

}  // namespace Viza
