#pragma once
#include "core/scenes/base_scene.h"
#include "engine/draw/label.h"

namespace Viza {

/// Shows how the player is signed in, and lets developers test other sign-ins. Start it with `game --scene
/// AuthScene`.
class AuthScene : public BaseScene {
 public:
  void OnStarted() override;
  void OnFrame() override;
  void OnDestroyed() override;
  void OnPauseChanged(bool paused) override;
  void OnFocusChanged(bool focused) override;

 private:
  void ShowPlayer();
  void ShowFacebookStatus();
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

/// Creates the objects that a session needs, for scenes that are opened without HomeScene.
class CompactLoader : public Component {
 public:
  void OnCreated() override;

 private:
  TemplateName globalPools;
  COMPONENT(CompactLoader, Component, globalPools)
};

}  // namespace Viza
