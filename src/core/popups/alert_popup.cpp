/*
 * Fills a pooled message popup and handles its button. The title and the body each have two
 * labels, one for text with markup and one for plain text, and setting a text shows one and hides
 * the other. The button closes the popup unless an action has been set for it.
 */
#include "core/popups/alert_popup.h"

#include "core/content/version_checker.h"
#include "core/scenes/spotlight.h"
#include "texts/account.h"
#include "texts/common.h"
#include "texts/session.h"

namespace Viza {

REGISTER_COMPONENT(AlertPopup);

static void SetTextOnOneLabel(std::string_view text, bool isPredefined, const Ref<Label>& rich,
                              const Ref<Label>& plain) {
  (isPredefined ? rich : plain)->text = text;
  // Both labels are switched each time, because the previous use of the popup may have shown the
  // other one.
  rich->Object().SetActive(isPredefined);
  plain->Object().SetActive(!isPredefined);
}

void AlertPopup::Open(std::string_view title, std::string_view text) {
  BaseScene* scene = Spotlight::sceneCommand();
  if (!scene) return;
  scene->OpenPopup<AlertPopup>([&](AlertPopup& popup) {
    popup.SetTitle(title);
    popup.SetText(text);
  });
}

void AlertPopup::OnCreated() {
  Popup::OnCreated();
  // Makes PopupManager::OnTouchScreen ignore touches outside, so the player has to use a button.
  OnlyButtonClosable = true;
}

void AlertPopup::SetTitle(std::string_view text, bool isPredefined) {
  SetTextOnOneLabel(text, isPredefined, titleText, titleAltText);
  confirmText->text = Texts::confirm();
}
void AlertPopup::SetText(std::string_view text, bool isPredefined) {
  SetTextOnOneLabel(text, isPredefined, bodyText, bodyAltText);
}
void AlertPopup::SetConfirmButton(std::string_view text, std::function<void()> onConfirmed) {
  confirmText->text = text;
  onConfirm = std::move(onConfirmed);
}

void AlertPopup::OnButtonPressed() {
  // Runs a copy, because the action may close the popup, and CloseByManager then clears onConfirm
  // while the action is still running.
  if (const auto confirmed = onConfirm) return confirmed();
  Close();
}

void AlertPopup::PreviewLong() {
  SetTitle(Texts::cs());
  SetText(Texts::supportRefund());
}
void AlertPopup::PreviewUpdate() {
  SetTitle(Texts::versionCheckFail());
  SetText(GameOutdatedText());
}

void AlertPopup::CloseByManager() {
  Popup::CloseByManager();
  onConfirm = nullptr;  // each action is for one use of the pooled popup
}

}  // namespace Viza
