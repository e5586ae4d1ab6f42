#include "widgets/cards/deck_slot_king.h"

#include "battle/ui/towers/skill_row.h"
#include "core/components/skill_data_container.h"
#include "engine/format.h"
#include "player/player_data.h"
#include "rules/towers/king_tower_rule.h"
#include "texts/enum_texts.h"
#include "texts/towers.h"
#include "widgets/cards/ui_deck_skill_icon.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(DeckSlotKing);
REGISTER_COMPONENT(CollectionKingTower);

void DeckSlotKing::SetKingView(KingTowerType type) {
  currentKingTower = type;
  if (const auto king = PlayerData::instance().GetKing(type)) {
    SetKingViewOwned(*king);
  } else {
    SetKingViewNotOwned(type);
  }
}

void DeckSlotKing::SetKingViewOwned(const InventoryKingTower& king) {
  ShowKing(king.ClassLevel,
           KingTowerRule::IsUpgradable(KingTowerRule::GetRarity(king.KingType), king.ClassLevel, king.Count));
}
void DeckSlotKing::SetKingViewNotOwned(KingTowerType) { ShowKing(1, false); }

void DeckSlotKing::ShowKing(int classLevel, bool isUpgradable) {
  imageDeck->sprite = UIPools::GetKingSprite(currentKingTower);
  if (upgradableObject) upgradableObject->SetActive(isUpgradable);
  if (classText) classText->text = Format(Texts::classText(), classLevel);
  SetupSkill();
}

void DeckSlotKing::SetupSkill() {
  const auto skills = SkillDataContainer::SkillsOf(currentKingTower);
  for (std::size_t i = 0; i < simpleSkillIcons.size(); ++i) {
    if (i < skills.size()) {
      simpleSkillIcons[i]->SetIconImage(skills[i]);
    } else {
      simpleSkillIcons[i]->SetUnused();
    }
  }
}

void DeckSlotKing::OnClickSlot() {
  if (ClickSlotAction) ClickSlotAction(currentKingTower);
}

void CollectionKingTower::SetKingViewOwned(const InventoryKingTower& king) {
  DeckSlotKing::SetKingViewOwned(king);
  if (lockedObject) lockedObject->SetActive(false);
  ShowNameAndSkill(king.ClassLevel);
}

void CollectionKingTower::SetKingViewNotOwned(KingTowerType type) {
  DeckSlotKing::SetKingViewNotOwned(type);
  if (lockedObject) lockedObject->SetActive(true);
  ShowNameAndSkill(1);
}

void CollectionKingTower::ShowNameAndSkill(int classLevel) {
  if (nameText) nameText->text = Texts::GetKingTextInfo(Type()).fullName;
  if (!skill) return;
  const auto skills = SkillDataContainer::SkillsOf(Type());
  if (skills.empty()) return skill->SetupHasNoSkill();
  skill->Show(skills.front(), classLevel);
}

void CollectionKingTower::SetIsUsingOnDeck() {
  if (onDeckObject) onDeckObject->SetActive(PlayerData::instance().IsOnCurrentDeck(Type()));
}

}  // namespace Viza
