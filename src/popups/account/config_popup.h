#pragma once
#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/slider.h"
#include "rules/language.h"

namespace Viza {

/// The player's settings: language and volumes.
class ConfigPopup : public Popup {
 public:
  void SetPopup(float sfxVolume, float bgmVolume);

  void OnCreated() override;
  void OnEscapeButtonClicked() override { Close(); }
  void CloseByManager() override;
  void Preview() { SetPopup(0.8f, 0.5f); }

 private:
  void OnLanguage(int step);
  void OnSfxReleased();
  void OnCustomerSupport();

  Ref<Slider> sfxSlider, bgmSlider;
  Ref<Label> languageText;
  VimoLanguage m_before{};
  COMPONENT(ConfigPopup, Popup, sfxSlider, bgmSlider, languageText, OnLanguage, OnCustomerSupport, Preview)
};

}  // namespace Viza
