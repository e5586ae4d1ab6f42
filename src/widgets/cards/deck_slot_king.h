#pragma once
#include <functional>
#include <vector>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/towers/tower_records.h"

namespace Viza {

class SkillRow;
class UIDeckSkillIcon;

/// The king of a deck, with its level and skills, and whether it can be upgraded. All parts except the
/// picture may be absent.
class DeckSlotKing : public Component {
 public:
  std::function<void(KingTowerType)> ClickSlotAction;

  /// Shows the king with its class level in the player's collection. The level is 1 if the player doesn't own
  /// it.
  void SetKingView(KingTowerType type);
  KingTowerType Type() const { return currentKingTower; }

  void OnClickSlot();
  void Preview() { SetKingView(KingTowerType::Frozen); }

 protected:
  virtual void SetKingViewOwned(const InventoryKingTower& king);
  virtual void SetKingViewNotOwned(KingTowerType type);

 private:
  void ShowKing(int classLevel, bool isUpgradable);
  void SetupSkill();

  Ref<Image> imageDeck;
  Ref<SceneObject> upgradableObject;
  std::vector<Ref<UIDeckSkillIcon>> simpleSkillIcons;
  Ref<Label> classText;
  KingTowerType currentKingTower{};
  COMPONENT(DeckSlotKing, Component, imageDeck, upgradableObject, simpleSkillIcons, classText, OnClickSlot,
            Preview)
};

/// A king with its name and first skill. Shows a lock if the player doesn't own the king.
class CollectionKingTower : public DeckSlotKing {
 public:
  void SetIsUsingOnDeck();

 protected:
  void SetKingViewOwned(const InventoryKingTower& king) override;
  void SetKingViewNotOwned(KingTowerType type) override;

 private:
  void ShowNameAndSkill(int classLevel);
  Ref<SceneObject> lockedObject, onDeckObject;
  Ref<Label> nameText;
  Ref<SkillRow> skill;
  COMPONENT(CollectionKingTower, DeckSlotKing, lockedObject, onDeckObject, nameText, skill)
};

}  // namespace Viza
