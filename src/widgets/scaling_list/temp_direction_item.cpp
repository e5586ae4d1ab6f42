#include "widgets/scaling_list/temp_direction_item.h"

#include "core/images/picture_colours.h"
#include "core/sound/play_sound.h"
#include "engine/draw/canvas.h"
#include "rules/towers/king_tower_rule.h"
#include "rules/towers/rarity_rule.h"
#include "widgets/cards/unboxing_card.h"
#include "widgets/scaling_list/scroll_item_logics.h"

namespace Viza {

REGISTER_COMPONENT(TempDirectionItem);

namespace {

/// Plays the tune for a legendary card. It starts when the box begins to shake, and its climax comes when
/// the box opens.
class LegendTuneLogic : public TriggerEventLogic {
 public:
  using TriggerEventLogic::TriggerEventLogic;

 protected:
  bool LogicTick() override {
    PlaySound("SupportLegend");
    return false;
  }
};

/// How long the box shakes, in seconds. It opens after two thirds of that time.
float GetShakeSeconds(Rarity rarity) {
  switch (rarity) {
    case Rarity::Rare:
      return 0.45f;
    case Rarity::Epic:
      return 0.6f;
    case Rarity::Legend:
      return 0.9f;
    default:
      return 0.36f;
  }
}

}  // namespace

/// Sets the effects of the box. `fillCard` is called when the box opens.
void TempDirectionItem::SetContents(Rarity rarity, std::function<void()> fillCard) {
  m_rarity = rarity;
  m_fillCard = std::move(fillCard);
  m_animator = Object().Get<Animator>();
  if (rarity != Rarity::None) glow->colour = ColourOf(rarity).WithAlpha(0);
  AddLogic<ScrollScaleLogic>();
  AddLogic<AnimationTriggerEventLogic>("Tremble");
  if (IsLegend()) AddLogic<LegendTuneLogic>(0.0f);
  AddLogic<ShakeEventLogic>(GetShakeSeconds(rarity), std::make_unique<OpenTowerEventLogic>(*this));
}

void TempDirectionItem::SetAsViza(const AddedTower& tower, int unseenCount) {
  SetContents(RarityRule::GetRarity(tower.towerType), [=, this] { card->SetAsViza(tower, unseenCount); });
}
void TempDirectionItem::SetAsKingTower(const AddedKingTower& king, int unseenCount) {
  SetContents(KingTowerRule::GetRarity(king.kingTowerType),
              [=, this] { card->SetAsKingTower(king, unseenCount); });
}
void TempDirectionItem::SetAsCurrency(RewardType type, int amount, int before) {
  SetContents(Rarity::None, [=, this] { card->SetAsCurrency(type, amount, before); });
}

/// Draws the card in front of the others, because the wings of a legendary card are wider than the card.
void TempDirectionItem::BringCardToFront() {
  if (const Canvas* popup = Canvas::Of(Object())) Object().Find("Card")->Add<Canvas>().SetOrder(popup->order);
}

void TempDirectionItem::OpenItem() {
  // How long the card must stay visible, in seconds.
  constexpr float kCardSeconds = 0.3f, kLegendSeconds = 0.8f;
  BaseRect().SetActive(false);  // hides the box
  BringCardToFront();
  card->Object().SetActive(true);
  if (m_fillCard) m_fillCard();
  m_animator->Play(m_rarity == Rarity::None ? "Common" : NameOf(m_rarity));
  m_displayTime.Begin(IsLegend() ? kLegendSeconds : kCardSeconds);
  PlaySound("ChestUnboxLand");
  if (m_rarity == Rarity::Rare || m_rarity == Rarity::Epic)
    PlaySound("Unbox" + std::string(NameOf(m_rarity)));
}

}  // namespace Viza
