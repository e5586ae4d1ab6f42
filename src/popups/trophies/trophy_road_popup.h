#pragma once
#include "core/popups/popup.h"

namespace Viza {

class TrophyGraph;

/// The whole trophy road.
class TrophyRoadPopup : public FullPopup {
 public:
  /// Shows the reward of so many trophies; -1: where the player stands.
  void Bind(int targetTrophy);
  void OnCreated() override;
  void Preview();

 private:
  Ref<TrophyGraph> trophyRoad;
  COMPONENT(TrophyRoadPopup, FullPopup, trophyRoad, Preview)
};

}  // namespace Viza
