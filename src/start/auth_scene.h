#pragma once
#include "core/scenes/base_scene.h"
#include "engine/draw/label.h"

namespace Viza {

/// Shows how the player is signed in, and lets one try to change it: `game --scene AuthScene`.
class AuthScene : public BaseScene {
 public:
  void OnStarted() override;
  void OnFrame() override;
  void OnDestroyed() override;
  void OnPaused(bool paused) override;
  void OnFocus(bool focused) override;

 private:
  void ShowPlayer();
  void ShowFacebook();
  void ResumeSession();
  void OnLogoutFacebook();
  void OnLinkOrLoginFacebook();
  void OnLoginGoogle();

  Ref<Label> playFabIdText, nickNameText, fbInitializedText, fbLoggedInText;
  Ref<SceneObject> facebookLogoutButton, facebookLinkOrLoginButton;
  COMPONENT(AuthScene, BaseScene, playFabIdText, nickNameText, fbInitializedText, fbLoggedInText,
            facebookLogoutButton, facebookLinkOrLoginButton, OnLogoutFacebook, OnLinkOrLoginFacebook,
            OnLoginGoogle)
};

/// Makes what a session needs, for a scene that is opened without the first one.
class CompactLoader : public Component {
 public:
  void OnCreated() override;

 private:
  TemplateName globalPools;
  COMPONENT(CompactLoader, Component, globalPools)
};

}  // namespace Viza
