#pragma once
#include "engine/draw/image.h"
#include "engine/motion/animator.h"
#include "rules/rewards/reward_records.h"
#include "widgets/rewards/reading_time.h"
#include "widgets/scaling_list/f_scroll_item.h"

namespace Viza {

class UnboxingCard;

/// A reward in a box that opens when the player comes to it. The more precious it is, the longer the box
/// holds it back, and the harder it lands.
class TempDirectionItem : public FScrollItem {
 public:
  /// `hidden`: cards of this kind that lie in later boxes.
  void SetAsViza(const AddedTower& tower, int hidden);
  void SetAsKingTower(const AddedKingTower& king, int hidden);
  /// `before`: what the player had of it.
  void SetAsCurrency(RewardType type, int amount, int before);

  void OpenItem() override;
  bool IsOpen() const { return !BaseRect().OwnActive(); }
  bool IsLegend() const { return m_rarity == Rarity::Legend; }
  /// The player has seen what lies in it.
  bool IsSkippable() const { return IsOpen() && m_reading.IsOver(); }

 private:
  void Fill(Rarity rarity, std::function<void()> fillCard);
  void StandBeforeOthers();

  Ref<UnboxingCard> card;
  Ref<Image> glow;
  Ref<Animator> m_animator;
  Rarity m_rarity = Rarity::None;
  ReadingTime m_reading;
  std::function<void()> m_fillCard;  // only then: its numbers count
  COMPONENT(TempDirectionItem, FScrollItem, card, glow)
};

}  // namespace Viza
