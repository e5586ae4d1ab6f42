#pragma once
#include <vector>

#include "engine/draw/label.h"
#include "engine/ui/slider.h"

namespace Viza {

class BattleArenaInfoRewardItem;

/// The head of the daily league: what the best ranks win, and the boost that the player's ranks have earned.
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
  std::vector<Ref<BattleArenaInfoRewardItem>> rewardItems;  // of the first rank, the second …
  std::string m_endTime;
  std::int64_t m_boostedAt = 0;  // by the league before
  bool m_isDetailed = false;
  COMPONENT(LocalLeaderboard, Component, boostValue, prevValue, boostGauge, rewardItems, ToggleDetailed)
};

}  // namespace Viza
