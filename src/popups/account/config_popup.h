/*
 * Declares the settings popup, whose methods fall into two groups: general settings, drawn by
 * ShowSettings(), and external accounts, drawn by ShowAccountButtons(). SetPopup() draws both;
 * later events redraw only the group they concern.
 */
#pragma once
#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/button.h"
#include "engine/ui/slider.h"
#include "player/session/play_fab_auth_service.h"

namespace Viza {

class DisableButton;

/// The player's settings, such as volumes, language and linked accounts.
class ConfigPopup : public Popup {
 public:
  // Takes the volumes from the caller and reads everything else from the managers itself.
  void SetPopup(float sfxVolume, float bgmVolume);
  /// Reports to the analytics which button was pressed.
  static void ButtonTrackingEvent(std::string_view buttonName);

  void OnCreated() override;
  void Preview();

 private:
  void OnLanguageClicked();
  void OnRegionClicked();
  void OnFlagClicked();
  void OnPushNotificationClicked();
  void OnCustomerSupportClicked();
  void OnDeleteAccountClicked();
  void OnSfxSliderReleased();
  // Can be called again at any time while the widgets exist, as it only reads the settings.
  void ShowSettings();

  // Accounts of other providers, with which the player can sign in
  void OnFacebookLoginClicked();
  void OnFacebookLogoutClicked();
  void OnServiceLoginClicked();
  void OnServiceLogoutClicked();
  // Either status event redraws the buttons of both providers, since signing in with one disables
  // the other's.
  void OnFacebookStatusChanged();
  void OnGoogleStatusChanged();
  void ShowAccountButtons();
  void UpdateLinkedStatus();
  // Does nothing when the popup is no longer open.
  void OnLinkFailed(Authtypes provider, const std::string& reason);

  Ref<Slider> sfxSlider, bgmSlider;
  Ref<Label> languageButtonText, serverButtonText, pushNotiButtonText, linkedInfo;
  Ref<DisableButton> pushNotiButton;
  Ref<Image> countryFlag, linkedIcon;
  Ref<Button> facebookLoginButton, facebookLogoutButton, serviceLoginButton, serviceLogoutButton;
  // Lists the click handlers and Preview(). The slider and sign-in handlers are missing here
  // because OnCreated() connects them in code.
  COMPONENT(ConfigPopup, Popup, sfxSlider, bgmSlider, languageButtonText, serverButtonText,
            pushNotiButtonText, linkedInfo, pushNotiButton, countryFlag, linkedIcon, facebookLoginButton,
            facebookLogoutButton, serviceLoginButton, serviceLogoutButton, OnLanguageClicked, OnRegionClicked,
            OnFlagClicked, OnPushNotificationClicked, OnCustomerSupportClicked, OnDeleteAccountClicked,
            OnFacebookLoginClicked, OnFacebookLogoutClicked, OnServiceLoginClicked, OnServiceLogoutClicked,
            Preview)
};

}  // namespace Viza
