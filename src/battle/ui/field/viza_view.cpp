#include "battle/ui/field/viza_view.h"

#include "battle/core/player.h"
#include "battle/ui/field/battle_views.h"
#include "battle/ui/field/rainbow.h"
#include "core/images/picture_colours.h"
#include "core/images/picture_names.h"
#include "engine/clock.h"
#include "engine/world.h"
#include "rules/constants/board.h"
#include "rules/constants/display.h"
#include "rules/towers/viza_type.h"

namespace Viza {

REGISTER_COMPONENT(VizaView);

// Tint of the opponent's or partner's dice, so that the player's own stand out.
static constexpr Colour kOpponentTint = Colour::FromBytes(0xD8, 0xCE, 0xEE);
// Pips are drawn farther apart than the points where shots start.
static constexpr float kPipSpread = 1.22f;

void VizaView::Show(const NormalTowerBase& viza) {
  if (!viza.dragging) Object().SetLocalPosition(ToCanvasUnits(viza.centre));
  if (m_isRaised != viza.dragging) SetRaised(viza.dragging);
  const VizaLook look = viza.Look();
  if (m_type != viza.vizaType || m_pips != viza.dotCount || m_imageIndex != look.imageIndex)
    SetSprites(viza, look.imageIndex);
  cover->SetDarkened(viza.IsDarkened());
  // At least the normal size, because the scale of an imprisoned die doesn't return to 1.
  const float size = viza.IsPrisoner() ? std::max(1.0f, viza.scale) : viza.scale;
  Object().scale = Vec2{1, 1} * (size * m_boardScale);
  cannon->rotation = viza.CannonAngle();
  ShowIndicators(look);
  UpdateMotion(*viza.player, look);
}

void VizaView::SetSprites(const NormalTowerBase& viza, int imageIndex) {
  m_type = viza.vizaType;
  m_pips = viza.dotCount;
  m_imageIndex = imageIndex;
  std::string name = PictureNames::InFolder("tower", m_type);
  if (const std::string other = name + "_face" + std::to_string(m_imageIndex); Sprite::Exists(other))
    name = other;
  face->sprite = cover->sprite = name;
  emblem->sprite = name + "_lit";
  glow->colour = clock->colour = lights->colour = ColourOf(m_type);
  face->colour = viza.player->IsPlayerSelf() ? kWhite : kOpponentTint;
  if (const auto* views = Object().GetHereOrAbove<BattleViews>())
    cover->colour = views->FieldColor().WithAlpha(cover->colour.a);
  const auto& slots = viza.player->VizaField.VizaSlots();
  m_boardScale = ToCanvasUnits(slots[1].centre - slots[0].centre).Length() / 160;
  const bool hasMaxPips = m_pips == Constants::maxDotCount;
  cannon->SetActive(viza.HasCannon());
  cannon->scale = Vec2{1, 1} * (hasMaxPips ? 1 : 0.85f);
  barrel->order =
      Constants::vizaSortingOrder2 + (hasMaxPips ? 1 : -1);  // behind the pips, except on a full die
  barrel->colour = (hasMaxPips && m_imageIndex == 0 ? ColourOf(m_type) : kWhite) * face->colour;
  m_isRainbow = false;
  for (std::size_t i = 0; i < dots.size(); ++i) {
    const bool isShown = hasMaxPips ? i == 6 : static_cast<int>(i) < m_pips;
    dots[i]->Object().SetActive(isShown);
    if (!isShown) continue;
    dots[i]->sprite = name + (hasMaxPips ? "_max" : "_pip");
    dots[i]->colour = face->colour;
    dots[i]->Object().SetLocalPosition(ToCanvasUnits(viza.DotPosition(static_cast<int>(i))) * kPipSpread);
  }
}

/// Draws the die in front of the others while it is dragged.
void VizaView::SetRaised(bool isDragged) {
  m_isRaised = isDragged;
  std::vector<SortedGraphic*> parts;
  Object().CollectHereAndBelow(parts, true);
  for (SortedGraphic* part : parts)
    if (part->order >= Constants::minVizaSortingOrder && part->order <= Constants::maxVizaSortingOrder)
      part->layer = isDragged ? SortingLayer::Game : SortingLayer::VizaField;
}

/// Makes the pips cycle through the colours. SetSprites ends the effect.
void VizaView::AnimateRainbow() {
  const bool hasMaxPips = m_pips == Constants::maxDotCount;
  if (!std::exchange(m_isRainbow, true))
    for (const auto& dot : dots) dot->sprite = hasMaxPips ? "tower/rainbow_max" : "tower/rainbow_pip";
  double turn = World::Current().GetClock().GameTime() * 2;
  for (const auto& dot : dots) dot->colour = RainbowColour(turn++) * face->colour;
}

void VizaView::ShowIndicators(const VizaLook& look) {
  if (look.rainbow) AnimateRainbow();
  clock->Object().SetActive(look.ringProgress > 0);
  if (look.ringProgress > 0) clock->UpdateTimer(look.ringProgress, look.ringStepDegrees);
  const float strength = look.strong || look.skillActive ? 1 : std::clamp(look.glow, 0.0f, 1.0f);
  if (std::exchange(m_emblemAlpha, strength) != strength || strength == 1) {
    const float pulse =
        0.85f + 0.15f * static_cast<float>(std::sin(World::Current().GetClock().GameTime() * 5));
    emblem->colour.a = strength;
    glow->colour.a = strength * (look.skillActive ? 1 : 0.75f) * pulse;
    emblem->Object().SetActive(strength > 0.02f);
    glow->Object().SetActive(strength > 0.02f);
  }
  lamps->Object().SetActive(look.litLampCount != 0);
  lamps->SetGauge(look.litLampCount, look.lampCount);
  if (std::exchange(m_shownNumber, look.shownNumber) == look.shownNumber) return;
  numberText->Object().SetActive(look.shownNumber != 0);
  numberText->SetNumber(look.shownNumber);
  m_numberPulse = 1;
}

void VizaView::Play(const Cue& cue) {
  const std::string_view name = cue.name;
  if (!name.starts_with("dot")) return animator->SetTrigger(name);
  const auto dot = static_cast<std::size_t>(m_pips == Constants::maxDotCount ? 6 : cue.number);
  if (dot < m_pipPulses.size()) m_pipPulses[dot] = 1;
}

void VizaView::OnFrame() {
  const float fading = World::Current().GetClock().DeltaTime() / 0.16f;
  float recoil = 0;
  for (std::size_t i = 0; i < dots.size(); ++i) {
    if (m_pipPulses[i] <= 0) continue;
    m_pipPulses[i] = std::max(0.0f, m_pipPulses[i] - fading);
    const float size = 1 + 0.3f * m_pipPulses[i];
    dots[i]->Object().scale = {size, size};
    recoil = std::max(recoil, m_pipPulses[i]);
  }
  barrel->Object().SetLocalPosition({0, -12 * recoil});
  if (m_numberPulse <= 0) return;
  m_numberPulse = std::max(0.0f, m_numberPulse - fading);
  numberText->Object().scale = Vec2{1, 1} * (1 + 0.5f * m_numberPulse);
}

}  // namespace Viza
