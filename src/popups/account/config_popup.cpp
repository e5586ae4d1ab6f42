/*
 * Fills the settings popup from the player's data and passes each press on to the manager or popup
 * concerned. OnCreated() connects the sliders and the sign-in events, and SetPopup() draws
 * everything. After a change, ShowSettings() reads the values again instead of being told what
 * changed.
 */
#include "popups/account/config_popup.h"

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/components/disable_button.h"
#include "core/images/picture_names.h"
#include "core/platform/customer_support_manager.h"
#include "core/platform/tracking_manager.h"
#include "core/scenes/spotlight.h"
#include "core/sound/play_sound.h"
#include "core/sound/sound_manager.h"
#include "player/backend/lobby_component.h"
#include "player/player_data.h"
#include "player/session/auth_manager.h"
#include "player/session/online_manager.h"
#include "popups/account/account_deletion.h"
#include "popups/account/lang_selection_popup.h"
#include "popups/account/region_selection_popup.h"
#include "popups/modes/flag_selection_popup.h"
#include "rules/global_common.h"
#include "texts/common.h"
#include "texts/localization_manager.h"

namespace Viza {

REGISTER_COMPONENT(ConfigPopup);

// Prefixes the name, so "flagSelectionButton" is reported as "config_click_flagSelectionButton".
void ConfigPopup::ButtonTrackingEvent(std::string_view buttonName) {
  AppService::Tracking().Event("config_click_" + std::string(buttonName));
}

void ConfigPopup::OnCreated() {
  Popup::OnCreated();
  // Music follows the slider while it moves. Effects wait for the release, or the sample sound
  // would be repeated during the drag.
  bgmSlider->onChanged.Add(this, [](float volume) { SoundManager::instance()->SetMusicVolume(volume); });
  sfxSlider->onRelease.Add(this, &ConfigPopup::OnSfxSliderReleased);
  // The flag is picked in another popup, so this one redraws when the country code changes.
  PlayerData::instance().CountryCodeChanged.Add(this, [this](const std::string&) { ShowSettings(); });
  AuthManager& auth = AuthManager::instance();
  auth.OnFacebookStatusChanged.Add(this, &ConfigPopup::OnFacebookStatusChanged);
  auth.OnGoogleStatusChanged.Add(this, &ConfigPopup::OnGoogleStatusChanged);
  auth.OnAccountAlreadyLinked.Add(this,
                                  [] { AppService::Tracking().Event("config_OnAccountAlreadyLinked"); });
  auth.OnLinkFailed.Add(this, &ConfigPopup::OnLinkFailed);
}

void ConfigPopup::SetPopup(float sfxVolume, float bgmVolume) {
  sfxSlider->SetSilently(sfxVolume);
  bgmSlider->SetSilently(bgmVolume);
  ShowSettings();
  // The event handlers also serve for the first drawing of the account buttons. Each call to
  // SetPopup() therefore reports one login status per provider to the analytics.
  OnFacebookStatusChanged();
  OnGoogleStatusChanged();
}

void ConfigPopup::ShowSettings() {
  const PlayerData& player = PlayerData::instance();
  languageButtonText->text = LocalizationManager::GetLanguageText(player.Language());
  serverButtonText->text =
      GlobalCommon::production ? "CONNECTED" : std::string(RegionName(OnlineManager::ConnectedRegion()));
  countryFlag->sprite = PictureNames::Flag(player.CountryCode());
  pushNotiButton->SetAbleState(player.AdmitPushNotification());
  pushNotiButtonText->text = player.AdmitPushNotification() ? Texts::on() : Texts::off();
}

// ---- Input

/// Sets the volume, and plays a sound so that the player hears it.
void ConfigPopup::OnSfxSliderReleased() {
  // The volume must be set first, or the sound would play at the old one.
  SoundManager::instance()->SetMasterSFXVolume(sfxSlider->Value());
  PlaySound("Button");
}

void ConfigPopup::OnLanguageClicked() {
  ButtonTrackingEvent("langSelectionButton");
  Spotlight::sceneCommand()->OpenPopup<LangSelectionPopup>();
}

void ConfigPopup::OnRegionClicked() {
  ButtonTrackingEvent("serverSelectionButton");
  Spotlight::sceneCommand()->OpenPopup<RegionSelectionPopup>();
}

void ConfigPopup::OnFlagClicked() {
  ButtonTrackingEvent("flagSelectionButton");
  Spotlight::sceneCommand()->OpenPopup<FlagSelectionPopup>();
}

void ConfigPopup::OnPushNotificationClicked() {
  ButtonTrackingEvent("pushNotiButton");
  // The switch comes first, because ShowSettings() reads the setting back from PlayerData.
  PlayerData::instance().SwitchPushNotification();
  LobbyComponent::UpdateSetting();
  ShowSettings();
}

void ConfigPopup::OnCustomerSupportClicked() {
  ButtonTrackingEvent("CustomerSupportButton");
  AppService::CustomerSupport().OpenFAQs();
  // Opening the support page also clears the cached notification for it.
  AppService::UINotification().ClearCache(NotificationType::CustomerSupport, 0);
}

void ConfigPopup::OnDeleteAccountClicked() {
  ButtonTrackingEvent("deleteAccountButton");
  // Nothing is deleted yet: that starts only when the player confirms.
  AskToDeleteAccount();
}

void ConfigPopup::Preview() {
  SetPopup(0.8f, 0.5f);
  // Must follow SetPopup(), which ends in UpdateLinkedStatus() and would overwrite this text.
  linkedInfo->text = "5F2A77C019D4";
}

}  // namespace Viza
