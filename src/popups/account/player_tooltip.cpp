/*
 * Fills in a player's tooltip and places it beside the tapped row; the stored id is later used to
 * open the profile.
 */
#include "popups/account/player_tooltip.h"

#include <algorithm>

#include "engine/ui/layout.h"
#include "popups/account/profile_popup.h"

namespace Viza {

REGISTER_COMPONENT(PlayerTooltip);

void PlaceAtRow(SceneObject& tooltip, Vec2 rowPosition) {
  // The layout must be up to date before Size() is read below.
  RebuildLayout(tooltip);
  tooltip.SetWorldPosition({tooltip.WorldPosition().x, rowPosition.y});
  const Box window = tooltip.Parent()->LocalBox();
  const float half = tooltip.Size().y / 2;
  // For a window from -300 to 300 and a tooltip 100 high, the centre stays between -250 and 250.
  // If the tooltip is higher than the window, `highest` falls below `lowest`, and the max below
  // keeps the clamp's bounds in order.
  const float lowest = window.y + half, highest = window.y + window.height - half;
  const Vec2 position = tooltip.LocalPosition();
  tooltip.SetLocalPosition({position.x, std::clamp(position.y, lowest, std::max(lowest, highest))});
}

void PlayerTooltip::Bind(const std::string& playerId, const std::string& playerNickname, Vec2 rowPosition) {
  m_targetId = playerId;
  nickNameLabel->text = playerNickname;
  PlaceAtRow(Object(), rowPosition);
}

void PlayerTooltip::OnProfileButtonClicked() {
  Close();
  OpenProfile(m_targetId, {ProfilePopupCaller::Types::PlayerTooltip});
}

}  // namespace Viza
