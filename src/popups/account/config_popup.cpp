#include "popups/account/config_popup.h"

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/kits/customer_support_manager.h"
#include "core/sound/play_sound.h"
#include "core/sound/sound_manager.h"
#include "engine/device/preferences.h"
#include "player/player_data.h"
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

void ConfigPopup::OnLanguage(int step) {
  constexpr int kLanguages = static_cast<int>(VimoLanguage::Russian);
  PlayerData& player = PlayerData::instance();
  const int next = (static_cast<int>(player.Language()) - 1 + step + kLanguages) % kLanguages + 1;
  player.SetLanguage(static_cast<VimoLanguage>(next));
  Preferences::SetText(LocalizationManager::PrefsKey, NameOf(player.Language()));
  languageText->text = LocalizationManager::GetLanguageText(player.Language());
  needUpdate = true;
}

void ConfigPopup::OnCustomerSupport() {
  AppService::CustomerSupport().OpenFAQs();
  AppService::UINotification().ClearCache(NotificationType::CustomerSupport, 0);
}

void ConfigPopup::CloseByManager() {
  if (std::exchange(needUpdate, false)) PlayerData::instance().Save("settings");
  Popup::CloseByManager();
}

}  // namespace Viza
