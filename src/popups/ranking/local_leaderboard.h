#pragma once
#include <vector>

#include "engine/draw/label.h"
#include "engine/ui/slider.h"

namespace Viza {

class BattleArenaInfoRewardItem;

/// The header of the daily league. Shows the rewards of the best ranks, and the percentage that is added to
/// the player's own reward.
class LocalLeaderboard : public Component {
 public:
  void OnEnabled() override;
  void OnFrame() override;
  void ToggleDetailed() { SetDetailed(!m_isDetailed); }

 private:
  void BindText();
  void SetDetailed(bool isDetailed);

  Ref<Label> boostValue, prevValue;
  Ref<Slider> boostGauge;
  std::vector<Ref<BattleArenaInfoRewardItem>> rewardItems;  // in the order of the ranks
  std::string m_endTime;
  std::int64_t m_boostUpdatedAt = 0;  // when the displayed boost was updated
  bool m_isDetailed = false;
  COMPONENT(LocalLeaderboard, Component, boostValue, prevValue, boostGauge, rewardItems, ToggleDetailed)
};

}  // namespace Viza
