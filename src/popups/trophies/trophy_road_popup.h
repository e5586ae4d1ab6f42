#pragma once
#include "core/popups/popup.h"

namespace Viza {

class TrophyGraph;

class TrophyRoadPopup : public FullPopup {
 public:
  /// Updates the road, and scrolls to this number of trophies. With -1, scrolls to the player's trophies.
  void Bind(int targetTrophy);
  void OnCreated() override;
  void Preview();

 private:
  Ref<TrophyGraph> trophyRoad;
  COMPONENT(TrophyRoadPopup, FullPopup, trophyRoad, Preview)
};

}  // namespace Viza
