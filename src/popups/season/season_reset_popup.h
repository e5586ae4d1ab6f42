#pragma once
#include "core/popups/popup.h"
#include "engine/draw/label.h"

namespace Viza {

struct PlayerSeasonResetData;

/// Shows the player's trophies before and after the reset at the start of a new season.
class SeasonResetPopup : public FullPopup {
 public:
  void SetData(const PlayerSeasonResetData& data);
  void Preview();

 private:
  Ref<Label> preTrophyLabel, resetTrophyLabel;
  COMPONENT(SeasonResetPopup, FullPopup, preTrophyLabel, resetTrophyLabel, Preview)
};

}  // namespace Viza
