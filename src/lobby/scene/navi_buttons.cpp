#include "lobby/scene/navi_buttons.h"

#include "core/popups/toast_message.h"
#include "core/scenes/lobby_commands.h"
#include "core/scenes/spotlight.h"
#include "player/badges/sealed_contents_manager.h"
#include "texts/common.h"

namespace Viza {

REGISTER_COMPONENT(UILockableNaviButton);
REGISTER_COMPONENT(LeaderboardNaviButton);
REGISTER_COMPONENT(UICommingSoonNaviButton);
REGISTER_COMPONENT(ActivationUnsealedNaviBarLockableBtnContents);

void UILockableNaviButton::OnCreated() {
  Button::OnCreated();
  onClick.Add(this, [this] {
    const auto* contents = Object().Get<SealedContentsComponent>();
    if (Locked && contents)
      ToastMessage::instance()->ShowMessageWithSound(
          SealedContentsManager::instance().GetSealedText(contents->m_contentsType));
  });
}

void UILockableNaviButton::SetLock(bool locked) {
  Locked = locked;
  if (SceneObject* icon = Object().Find("Lock")) icon->SetActive(locked);
}

void LeaderboardNaviButton::OnCreated() {
  UILockableNaviButton::OnCreated();
  onClick.Add(this, [this] {
    ILobbyCommand* lobby = Spotlight::lobbyCommand();
    if (lobby && !Locked) lobby->GoToLeaderboard();
  });
}

void UICommingSoonNaviButton::OnCreated() {
  Button::OnCreated();
  onClick.Add(this, &UICommingSoonNaviButton::ShowToast);
}

void UICommingSoonNaviButton::ShowToast() {
  ToastMessage::instance()->ShowMessageWithSound(Texts::naviBar_commingSoon());
}

}  // namespace Viza
