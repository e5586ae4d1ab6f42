#pragma once
#include <vector>

#include "engine/draw/label.h"
#include "engine/ui/scroll_view.h"
#include "rules/rewards/chest.h"

namespace Viza {

class TierIcon;
class TrophyGraphUnit;

/// Shows the trophy rewards from bottom to top, with one bar for `trophy` and another for `maxTrophy`.
class TrophyGraph : public Component {
 public:
  TemplateName unitTemplate;

  /// Shows the rewards and the player's trophies. Scrolls to `targetTrophy`. If that is negative, scrolls to
  /// `trophy`.
  void Init(const std::vector<TrophyReward>& rewards, int trophy, int maxTrophy, int targetTrophy);
  /// Shows these numbers of trophies, without an animation.
  void AnimateTrophy(int trophy, int maxTrophy);
  void GoToTrophy(int trophy);

 private:
  void Refresh();
  float LengthTo(int trophy) const;
  void ScrollTo(float middle);

  Ref<Label> titleText, trophyText, maxTrophyText;
  Ref<TierIcon> tierIcon;
  Ref<ScrollView> scroll;
  Ref<SceneObject> road, gauge, maxGauge;
  std::vector<TrophyReward> m_rewards;
  Ref<TrophyGraphUnit> m_startUnit;
  std::vector<Ref<TrophyGraphUnit>> m_rewardRows;
  int m_maxTrophy = 0;
  COMPONENT(TrophyGraph, Component, unitTemplate, titleText, trophyText, maxTrophyText, tierIcon, scroll,
            road, gauge, maxGauge)
};

}  // namespace Viza
