#pragma once
#include "engine/ui/button.h"
#include "player/badges/sealed_contents_component.h"

namespace Viza {

/// The button of a page that may still be sealed. Its child "Lock" shows so.
class UILockableNaviButton : public Button {
 public:
  bool Locked = false;
  void SetLock(bool locked);
  void OnCreated() override;
  COMPONENT(UILockableNaviButton, Button)
};

/// The leaderboards have no page of their own: this button opens them over the battle page.
class LeaderboardNaviButton : public UILockableNaviButton {
 public:
  void OnCreated() override;
  COMPONENT(LeaderboardNaviButton, UILockableNaviButton)
};

/// The button of a page that is still to come.
class UICommingSoonNaviButton : public Button {
 public:
  void ShowToast();
  void OnCreated() override;
  COMPONENT(UICommingSoonNaviButton, Button)
};

/// Unlocks the page's button once the player may have the page.
class ActivationUnsealedNaviBarLockableBtnContents : public SealedContentsComponent {
 protected:
  void SetUnsealed() override { Object().Get<UILockableNaviButton>()->SetLock(false); }
  void SetSealed() override { Object().Get<UILockableNaviButton>()->SetLock(true); }
  COMPONENT(ActivationUnsealedNaviBarLockableBtnContents, SealedContentsComponent)
};

}  // namespace Viza
