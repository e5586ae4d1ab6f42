/*
 * Gives the advertisement code its spinner, messages and music control. Opening a spinner returns
 * the function that closes it, which is kept until CloseSpinner needs it. Without a toast or music
 * instance, those requests do nothing.
 */
#include "core/platform/popup_advertisement_ui.h"

#include "core/popups/alert_popup.h"
#include "core/popups/spinner_popup.h"
#include "core/popups/toast_message.h"
#include "core/sound/background_music.h"

namespace Viza {

void PopupAdvertisementUI::ShowSpinner() { m_closeSpinner = Viza::ShowSpinner(); }
void PopupAdvertisementUI::CloseSpinner() {
  // Empty until the first ShowSpinner, and calling an empty std::function would throw.
  if (m_closeSpinner) m_closeSpinner();
}

void PopupAdvertisementUI::SetMusicMuted(bool isMuted) {
  if (BackgroundMusic* music = BackgroundMusic::instance()) music->SetMusicEnabled(!isMuted);
}

void PopupAdvertisementUI::ShowToast(std::string_view text) {
  if (ToastMessage* toast = ToastMessage::instance()) toast->ShowMessage(text);
}

void PopupAdvertisementUI::ShowAlert(std::string_view title, std::string_view text) {
  AlertPopup::Open(title, text);
}

}  // namespace Viza
