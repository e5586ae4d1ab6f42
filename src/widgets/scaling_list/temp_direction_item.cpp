#include "widgets/scaling_list/temp_direction_item.h"

#include "core/sound/play_sound.h"
#include "engine/clock.h"
#include "engine/world.h"
#include "rules/towers/rarity_rule.h"
#include "widgets/cards/unboxing_card.h"
#include "widgets/scaling_list/scroll_item_logics.h"

namespace Viza {

REGISTER_COMPONENT(TempDirectionItem);

/// The box trembles for a moment before it opens, in a light that grows.
void TempDirectionItem::SetupLogic() {
  constexpr float kSeconds = 0.45f;
  AddLogic<ScrollScaleLogic>();
  AddLogic<AnimationTriggerEventLogic>("Open");
  AddLogic<ShakeEventLogic>(kSeconds, std::make_unique<OpenTowerEventLogic>(*this));
}

void TempDirectionItem::SetAsViza(const AddedTower& tower) {
  m_isLegend = RarityRule::GetRarity(tower.towerType) == Rarity::Legend;
  m_fillCard = [=, this] { card->SetAsViza(tower); };
}
void TempDirectionItem::SetAsKingTower(const AddedKingTower& king) {
  m_fillCard = [=, this] { card->SetAsKingTower(king); };
}
void TempDirectionItem::SetAsCurrency(RewardType type, int amount, int before) {
  m_fillCard = [=, this] { card->SetAsCurrency(type, amount, before); };
}

void TempDirectionItem::OpenItem() {
  BaseRect().SetActive(false);  // the box
  card->Object().SetActive(true);
  if (m_fillCard) m_fillCard();
  m_openedAt = World::Current().GetClock().GameTime();
  PlaySound("ChestUnboxLand");
}

bool TempDirectionItem::IsSkippable() const {
  constexpr float kLegend = 0.8f;  // seconds
  return IsOpen() && World::Current().GetClock().GameTime() - m_openedAt >= (m_isLegend ? kLegend : 0);
}

}  // namespace Viza
