/*
 * Turns card counts into a bar and a text such as "15/50". Both SetGauge overloads end in Show,
 * directly or through m_countTween, which calls it for the values in between. A new state first
 * cancels that tween, whose later steps would otherwise overwrite it.
 */
#include "widgets/cards/viza_gauge.h"

#include "engine/format.h"
#include "engine/random_index.h"
#include "rules/towers/rarity_rule.h"

namespace Viza {

REGISTER_COMPONENT(VizaGauge);

void VizaGauge::SetGauge(Rarity rarity, int classLevel, int count, GaugeAnimation counting) {
  if (count <= 0) return SetEmpty();
  // With 35 cards collected, 20 spent and 50 needed next, the gauge shows 15 of 50.
  SetGauge(count - RarityRule::GetSpentCostViza(rarity, classLevel),
           RarityRule::GetNextCostViza(rarity, classLevel), counting);
}

void VizaGauge::SetGauge(int value, int maximum, GaugeAnimation counting) {
  m_countTween.Cancel();
  if (counting.gained == 0 || maximum <= 0) return Show(static_cast<float>(value), maximum);
  // Shows the starting value during the delay, instead of what the gauge showed before.
  Show(static_cast<float>(value - counting.gained), maximum);
  m_countTween = TweenValue(Object(), static_cast<float>(value - counting.gained), static_cast<float>(value),
                            [this, maximum](float shown) { Show(shown, maximum); },
                            {.seconds = counting.duration, .delay = counting.delay});
}

void VizaGauge::SetEmpty() {
  m_countTween.Cancel();
  // A maximum of 1 avoids the full bar of the highest level. The dash must come second, because
  // Show writes "0/1".
  Show(0, 1);
  ShowText("-");
}

void VizaGauge::Show(float value, int maximum) {
  const bool isMaxLevel = maximum <= 0, isFull = !isMaxLevel && value >= static_cast<float>(maximum);
  normalBar->Object().SetActive(!isFull);
  normalBar->SetSilently(isMaxLevel ? 1 : value / static_cast<float>(maximum));
  upgradeBar->Object().SetActive(isFull);
  upgradeIcon->SetActive(isFull);
  // Counting can start below 0, for example at -2 if 5 cards were gained and the value is 3. The
  // text then shows 0.
  ShowText(isMaxLevel ? "MAX" : Format("{0}/{1}", std::max(static_cast<int>(value), 0), maximum));
}

void VizaGauge::ShowText(std::string_view text) {
  if (gaugeText) gaugeText->text = text;
}

void VizaGauge::SetAnimationEnabled(bool enabled) {
  if (!animator) return;
  animator->SetEnabled(enabled);
  if (enabled && animator->Object().IsActiveInScene())
    animator->Play(animator->CurrentState(), 0, static_cast<float>(RandomIndex(100)) / 100);
}

}  // namespace Viza
