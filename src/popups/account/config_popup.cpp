#include "popups/account/config_popup.h"

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/kits/customer_support_manager.h"
#include "core/scenes/spotlight.h"
#include "core/sound/play_sound.h"
#include "core/sound/sound_manager.h"
#include "player/player_data.h"
#include "popups/account/lang_selection_popup.h"
#include "texts/localization_manager.h"

namespace Viza {

REGISTER_COMPONENT(ConfigPopup);

void ConfigPopup::OnCreated() {
  Popup::OnCreated();
  bgmSlider->onChanged.Add(this, [](float volume) { SoundManager::instance()->SetMusicVolume(volume); });
  sfxSlider->onRelease.Add(this, &ConfigPopup::OnSfxReleased);
}

void ConfigPopup::SetPopup(float sfxVolume, float bgmVolume) {
  sfxSlider->SetSilently(sfxVolume);
  bgmSlider->SetSilently(bgmVolume);
  languageText->text = LocalizationManager::GetLanguageText(PlayerData::instance().Language());
}

/// A sound at the new volume lets the player judge it.
void ConfigPopup::OnSfxReleased() {
  SoundManager::instance()->SetMasterSFXVolume(sfxSlider->Value());
  PlaySound("Button");
}

void ConfigPopup::OnLanguage() { Spotlight::sceneCommand()->OpenPopup<LangSelectionPopup>(); }

void ConfigPopup::OnCustomerSupport() {
  AppService::CustomerSupport().OpenFAQs();
  AppService::UINotification().ClearCache(NotificationType::CustomerSupport, 0);
}

}  // namespace Viza
