#pragma once
#include "core/popups/popup.h"
#include "engine/draw/label.h"

namespace Viza {

/// Opens over a player's row in a leaderboard. Its button opens the player's profile.
class PlayerTooltip : public Popup {
 public:
  void Bind(const std::string& playerId, const std::string& playerNickname, Vec2 rowPosition);
  void OnProfileButtonClicked();
  void Preview() { Bind("", "Mira", Object().WorldPosition()); }

 private:
  Ref<Label> nickNameLabel;
  std::string m_targetId;
  COMPONENT(PlayerTooltip, Popup, nickNameLabel, OnProfileButtonClicked, Preview)
};

/// Moves a tooltip to the height of its row, but keeps it inside the window.
void PlaceAtRow(SceneObject& tooltip, Vec2 rowPosition);

}  // namespace Viza
