#pragma once
#include "engine/draw/image.h"
#include "engine/motion/animator.h"
#include "rules/rewards/reward_records.h"
#include "widgets/rewards/minimum_display_time.h"
#include "widgets/scaling_list/f_scroll_item.h"

namespace Viza {

class UnboxingCard;

/// A reward in a box, which opens when the player scrolls to it. The more valuable the reward, the longer the
/// box shakes, and the harder the card lands.
class TempDirectionItem : public FScrollItem {
 public:
  /// `unseenCount` is the number of cards of this kind in later boxes.
  void SetAsViza(const AddedTower& tower, int unseenCount);
  void SetAsKingTower(const AddedKingTower& king, int unseenCount);
  /// `before` is the amount that the player had before this reward.
  void SetAsCurrency(RewardType type, int amount, int before);

  void OpenItem() override;
  bool IsOpen() const { return !BaseRect().IsSelfActive(); }
  bool IsLegend() const { return m_rarity == Rarity::Legend; }
  /// Whether the player has had time to see the contents.
  bool IsSkippable() const { return IsOpen() && m_displayTime.IsOver(); }

 private:
  void SetContents(Rarity rarity, std::function<void()> fillCard);
  void BringCardToFront();

  Ref<UnboxingCard> card;
  Ref<Image> glow;
  Ref<Animator> m_animator;
  Rarity m_rarity = Rarity::None;
  MinimumDisplayTime m_displayTime;
  std::function<void()> m_fillCard;  // called when the box opens
  COMPONENT(TempDirectionItem, FScrollItem, card, glow)
};

}  // namespace Viza
