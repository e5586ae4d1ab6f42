/*
 * Carries out requests for a spinner, messages and music with the game's popups and sound.
 * ShowSpinner keeps the function that closes its spinner for CloseSpinner to call. Toasts and
 * music changes are dropped while their objects don't exist.
 */
#include "core/platform/popup_advertisement_screen.h"

#include "core/popups/alert_popup.h"
#include "core/popups/spinner_popup.h"
#include "core/popups/toast_message.h"
#include "core/sound/background_music.h"

namespace Viza {

void PopupAdvertisementScreen::ShowSpinner() { m_closeSpinner = Viza::ShowSpinner(); }
void PopupAdvertisementScreen::CloseSpinner() {
  if (m_closeSpinner) m_closeSpinner();
}

void PopupAdvertisementScreen::SetMusicMuted(bool isMuted) {
  // The flag is reversed: muted means not enabled.
  if (BackgroundMusic* music = BackgroundMusic::instance()) music->SetMusicEnabled(!isMuted);
}

void PopupAdvertisementScreen::ShowToast(std::string_view text) {
  if (ToastMessage* toast = ToastMessage::instance()) toast->ShowMessage(text);
}

void PopupAdvertisementScreen::ShowAlert(std::string_view title, std::string_view text) {
  AlertPopup::Open(title, text);
}

}  // namespace Viza
