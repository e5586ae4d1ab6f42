#pragma once
#include "rules/rewards/reward_records.h"
#include "widgets/scaling_list/f_scroll_item.h"

namespace Viza {

class UnboxingCard;

/// A reward in a box that opens when the player comes to it.
class TempDirectionItem : public FScrollItem {
 public:
  void SetAsViza(const AddedTower& tower);
  void SetAsKingTower(const AddedKingTower& king);
  /// `before`: what the player had of it.
  void SetAsCurrency(RewardType type, int amount, int before);

  void OpenItem() override;
  bool IsOpen() const { return !BaseRect().OwnActive(); }
  bool IsLegend() const { return m_isLegend; }
  /// The player has seen what lies in it: a legend takes a moment.
  bool IsSkippable() const;

 protected:
  void SetupLogic() override;

 private:
  Ref<UnboxingCard> card;
  bool m_isLegend = false;
  float m_openedAt = 0;              // of the game's time
  std::function<void()> m_fillCard;  // only then: its numbers count
  COMPONENT(TempDirectionItem, FScrollItem, card)
};

}  // namespace Viza
