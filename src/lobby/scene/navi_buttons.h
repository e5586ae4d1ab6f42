#pragma once
#include "engine/ui/button.h"
#include "player/badges/sealed_contents_component.h"

namespace Viza {

/// The button of a page that may be sealed. Shows the child "Lock" while the page is sealed.
class UILockableNaviButton : public Button {
 public:
  bool Locked = false;
  void SetLock(bool locked);
  void OnCreated() override;
  COMPONENT(UILockableNaviButton, Button)
};

/// Opens the leaderboards over the battle page, as they have no page of their own.
class LeaderboardNaviButton : public UILockableNaviButton {
 public:
  void OnCreated() override;
  COMPONENT(LeaderboardNaviButton, UILockableNaviButton)
};

/// The button of a page that doesn't exist yet. A tap shows the message "Coming soon".
class UICommingSoonNaviButton : public Button {
 public:
  void ShowToast();
  void OnCreated() override;
  COMPONENT(UICommingSoonNaviButton, Button)
};

/// Locks the page's button while its feature is sealed.
class ActivationUnsealedNaviBarLockableBtnContents : public SealedContentsComponent {
 protected:
  void SetUnsealed() override { Object().Get<UILockableNaviButton>()->SetLock(false); }
  void SetSealed() override { Object().Get<UILockableNaviButton>()->SetLock(true); }
  COMPONENT(ActivationUnsealedNaviBarLockableBtnContents, SealedContentsComponent)
};

}  // namespace Viza
