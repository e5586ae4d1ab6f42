#pragma once
#include "core/popups/popup.h"
#include "engine/draw/label.h"

namespace Viza {

struct PlayerSeasonResult;

class SeasonEndPopup : public FullPopup {
 public:
  /// Closes the popup if the player has no points.
  void SetData(const PlayerSeasonResult& data);
  void Preview();

 private:
  Ref<Label> trophyLabel, rankLabel;
  COMPONENT(SeasonEndPopup, FullPopup, trophyLabel, rankLabel, Preview)
};

}  // namespace Viza
