/*
 * Plays the upgrade animation of a king and tells the caller when the popup closes. Setup starts
 * the animation, touches control its speed, and a release can start the exit animation once input
 * is allowed.
 */
#include "popups/progression/king_tower_upgrade_popup.h"

#include "core/images/picture_colours.h"
#include "player/player_data.h"
#include "widgets/pictures/ui_pools.h"

namespace Viza {

REGISTER_COMPONENT(KingTowerUpgradePopup);

void KingTowerUpgradePopup::OnCreated() {
  FullPopup::OnCreated();
  OnlyButtonClosable = true;
}

void KingTowerUpgradePopup::Setup(KingTowerType kingTowerType, std::function<void()> onClose) {
  const auto owned = PlayerData::instance().GetKing(kingTowerType);
  classNumberText->text = std::to_string(owned ? owned->ClassLevel : 1);
  kingTowerImage->sprite = kingTowerCoverImage->sprite = UIPools::GetKingHeroSprite(kingTowerType);
  for (const Ref<Image>& light : lights) light->colour = ColourOf(kingTowerType).WithAlpha(light->colour.a);
  OnCloseAction = std::move(onClose);
  // Until this is set again, releasing a touch only resets the speed.
  inputAllowed = false;
  SetSpeed(1);
  animator->Play("Upgrade");
}

void KingTowerUpgradePopup::OnTouchDown(PointerEvent& touch) {
  constexpr float kFastSpeed = 2;
  FullPopup::OnTouchDown(touch);
  SetSpeed(kFastSpeed);
}

void KingTowerUpgradePopup::OnTouchUp(PointerEvent&) {
  SetSpeed(1);
  TriggerGoingUp();
}

void KingTowerUpgradePopup::TriggerGoingUp() {
  // Clears the flag while reading it, so a second release can't restart the exit animation.
  if (std::exchange(inputAllowed, false)) animator->Play("GoingUp");
}

void KingTowerUpgradePopup::CloseByManager() {
  // The action is taken out before it runs, so it is called at most once per Setup.
  if (const auto onClose = std::exchange(OnCloseAction, {})) onClose();
  FullPopup::CloseByManager();
}

void KingTowerUpgradePopup::Preview() {
  PlayerData::instance().kingTowers = {{{KingTowerType::Frozen, 5}, 60}};
  Setup(KingTowerType::Frozen, {});
}

}  // namespace Viza
