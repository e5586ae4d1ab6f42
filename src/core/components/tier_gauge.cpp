#include "core/components/tier_gauge.h"

#include <cmath>

#include "engine/format.h"
#include "texts/text_formats.h"

namespace Viza {

REGISTER_COMPONENT(TierGauge);

void TierGauge::ToggleMode() {
  const bool wasGaugeTextShown = gaugeText->Object().IsSelfActive();
  gaugeText->Object().SetActive(!wasGaugeTextShown);
  gaugeRefText->Object().SetActive(wasGaugeTextShown);
}

void TierGauge::SetGauge(int current, int next, int refValue) {
  m_tween.Cancel();
  Show(static_cast<float>(current), next, refValue);
}

void TierGauge::SetGaugeAnimated(int from, int to, int next, int refValue, float delay,
                                 std::function<void()> onDone) {
  constexpr float kSeconds = 0.5f;
  const auto show = [=, this](float value) {
    Show(value, next, refValue - to + static_cast<int>(std::floor(value)));
  };
  m_tween.Cancel();
  show(static_cast<float>(from));
  m_tween = TweenValue(Object(), static_cast<float>(from), static_cast<float>(to), show,
                       {.seconds = kSeconds, .delay = delay, .onEnd = std::move(onDone)});
}

void TierGauge::Show(float current, int next, int refValue) {
  const int whole = static_cast<int>(std::floor(current));
  gauge->SetSilently(next < 1 ? 1 : current / static_cast<float>(next));
  gaugeText->text = next < 1 ? Texts::GetCommonInt(whole, true) : Format("{0} / {1}", whole, next);
  gaugeRefText->text = Texts::GetCommonInt(refValue, true);
}

}  // namespace Viza
