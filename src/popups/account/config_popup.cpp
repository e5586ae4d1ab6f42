#include "popups/account/config_popup.h"

#include "core/app_service.h"
#include "core/badges/ui_notification_manager.h"
#include "core/kits/customer_support_manager.h"
#include "core/popups/spinner_popup.h"
#include "core/scenes/spotlight.h"
#include "core/sound/play_sound.h"
#include "core/sound/sound_manager.h"
#include "engine/device/preferences.h"
#include "engine/format.h"
#include "player/backend/lobby_component.h"
#include "player/player_data.h"
#include "player/session/online_manager.h"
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
  m_before = PlayerData::instance().Language();
  languageText->text = LocalizationManager::GetLanguageText(m_before);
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
}

void ConfigPopup::OnCustomerSupport() {
  AppService::CustomerSupport().OpenFAQs();
  AppService::UINotification().ClearCache(NotificationType::CustomerSupport, 0);
}

/// What the lobby has written already would stay in the old language.
static void RestartInNewLanguage(VimoLanguage before) {
  BaseScene* scene = Spotlight::sceneCommand();
  const Ref<SpinnerPopup> spinner = scene ? &scene->OpenPopup<SpinnerPopup>() : nullptr;
  const auto restart = [=] {
    CloseSafely(spinner.Get());
    if (OnlineManager* online = OnlineManager::instance.Get().Get())
      online->LoadResetScene(
          Format("ConfigPopup {0}->{1}", NameOf(before), NameOf(PlayerData::instance().Language())));
  };
  LobbyComponent::UpdateSetting(restart, restart);
}

void ConfigPopup::CloseByManager() {
  const VimoLanguage before = std::exchange(m_before, PlayerData::instance().Language());
  Popup::CloseByManager();
  if (before != m_before) RestartInNewLanguage(before);
}

}  // namespace Viza
