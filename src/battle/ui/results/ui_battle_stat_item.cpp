#include "battle/ui/results/ui_battle_stat_item.h"

#include <algorithm>

#include "battle/ui/results/ui_battle_stat_panel.h"
#include "battle/ui/results/ui_battle_stat_result.h"
#include "core/images/picture_names.h"
#include "engine/clock.h"
#include "engine/format.h"
#include "rules/towers/viza_type.h"

namespace Viza {

REGISTER_COMPONENT(UIBattleStatItem);

std::string UIBattleStatItem::ToShortText(std::int64_t value) {
  return value > 10'000 ? Format("{0}K", value / 1000) : ToText(value);
}

void UIBattleStatItem::Setup(VizaType towerType, std::int64_t highest, std::int64_t value, int powerUp) {
  m_type = towerType;
  if (towerType != VizaType::None) towerImage->sprite = PictureNames::InFolder("tower", towerType) + "_card";
  mvpObject->SetActive(value == highest && highest > 0);
  powerGauge->fillAmount = std::clamp(static_cast<float>(powerUp) * 0.2f, 0.2f, 1.0f);
  slider->maximum = std::max(1.0f, static_cast<float>(highest));
  animRoutine.Stop();
  if (updateImmediate) return Show(static_cast<float>(value));
  updateImmediate = true;
  StartRoutine(AnimateFilling(value), animRoutine);
}

void UIBattleStatItem::OnClick() {
  if (m_type == VizaType::None) return;
  Object().GetHereOrAbove<UIBattleStatResult>()->ShowTower(*Object().GetHereOrAbove<UIBattleStatPanel>(),
                                                           m_type);
}

void UIBattleStatItem::Show(float value) {
  slider->SetSilently(value);
  amountText->text = ToShortText(static_cast<std::int64_t>(value));
}

Routine UIBattleStatItem::AnimateFilling(std::int64_t value) {
  for (float time = 0; time < kFillSeconds; time += World::Current().GetClock().DeltaTime()) {
    Show(time / kFillSeconds * static_cast<float>(value));
    co_await NextFrame{};
  }
  Show(static_cast<float>(value));
}

}  // namespace Viza
