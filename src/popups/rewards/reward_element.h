#pragma once
#include <string>

#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/rewards/reward_records.h"
#include "rules/towers/viza_type.h"
#include "widgets/rewards/reward_unit_type.h"

namespace Viza {

class UIRewardFrame;

/// A reward in a list, with a frame. Tapping it shows its details.
class RewardElement : public Component {
 public:
  virtual void OnButtonClicked() = 0;

 protected:
  Ref<UIRewardFrame> rewardFrame;
  Ref<Image> mainImage;
  Ref<Label> amountText;
  COMPONENT(RewardElement, Component, rewardFrame, mainImage, amountText, OnButtonClicked)
};

/// An amount of a currency, or tickets.
class RewardElementUnit : public RewardElement {
 public:
  void SetItem(RewardUnitType type, int amount) {
    SetItem(RewardUnitTypeExtensions::ToRewardType(type), amount);
  }
  /// `type` can also be one that isn't a RewardUnitType, such as DungeonHeart.
  void SetItem(RewardType type, int amount);
  void OnButtonClicked() override;
  void Preview() { SetItem(RewardUnitType::Diamond, 1'234'567); }

 private:
  RewardType m_type{};
  int m_amount = 0;
  COMPONENT(RewardElementUnit, RewardElement, Preview)
};

/// A reward with a name. If `onClicked` is set, it replaces the default reaction to a tap.
class NamedRewardElement : public RewardElement {
 public:
  std::function<void()> onClicked;
  void OnButtonClicked() final { onClicked ? onClicked() : ShowInfo(); }

 protected:
  virtual void ShowInfo() const = 0;
  void ShowNameAndAmount(Rarity rarity, std::string_view name, int amount);

  Ref<Label> nameText;
  COMPONENT(NamedRewardElement, RewardElement, nameText)
};

/// Cards of a tower.
class RewardElementTower : public NamedRewardElement {
 public:
  void SetItem(VizaType type, int amount, bool isLimited);
  void Preview() { SetItem(VizaType::SolarWind, 3, true); }

 private:
  void ShowInfo() const override;

  Ref<SceneObject> limitedTag;
  VizaType towerType{};
  COMPONENT(RewardElementTower, NamedRewardElement, limitedTag, Preview)
};

/// Chests of the same kind.
class RewardElementChest : public NamedRewardElement {
 public:
  void SetItem(std::string_view id, int amount);
  void Preview() { SetItem("kingsLegacy", 1); }

 private:
  void ShowInfo() const override;

  std::string chestId;
  COMPONENT(RewardElementChest, NamedRewardElement, Preview)
};

/// A dungeon's reward in co-op tickets. Shows the amount for completing all waves, without bonuses.
class RewardQuorinTicket : public RewardElement {
 public:
  void SetFinalWave(int maxWave);
  void OnButtonClicked() override;
  void Preview() { SetFinalWave(30); }

 private:
  Ref<Label> descText;
  int m_maxAmount = 0;
  COMPONENT(RewardQuorinTicket, RewardElement, descText, Preview)
};

}  // namespace Viza
