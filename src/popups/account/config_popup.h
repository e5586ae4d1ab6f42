#pragma once
#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/ui/slider.h"

namespace Viza {

/// The player's settings: volumes, language and help.
class ConfigPopup : public Popup {
 public:
  void SetPopup(float sfxVolume, float bgmVolume);

  void OnCreated() override;
  void OnEscapeButtonClicked() override { Close(); }
  void Preview() { SetPopup(0.8f, 0.5f); }

 private:
  void OnLanguage();
  void OnSfxReleased();
  void OnCustomerSupport();

  Ref<Slider> sfxSlider, bgmSlider;
  Ref<Label> languageText;
  COMPONENT(ConfigPopup, Popup, sfxSlider, bgmSlider, languageText, OnLanguage, OnCustomerSupport, Preview)
};

}  // namespace Viza
