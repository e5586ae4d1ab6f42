#pragma once
#include "core/platform/advertisement_manager.h"

namespace Viza {

/// Shows the spinner and messages with the game's own popups.
class PopupAdvertisementUI : public IAdvertisementUI {
 public:
  void ShowSpinner() override;
  void CloseSpinner() override;
  void SetMusicMuted(bool isMuted) override;
  void ShowToast(std::string_view text) override;
  void ShowAlert(std::string_view title, std::string_view text) override;

 private:
  std::function<void()> m_closeSpinner;
};

}  // namespace Viza
