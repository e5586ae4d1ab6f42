/*
 * Fills a question with two answers and switches between two sets of buttons, normal and urgent.
 * SetPopup always selects the normal set, and SetUrgentPopup builds on it. A "yes" raises onYes
 * and then closes the popup, while closing removes the handlers added in code.
 */
#include "core/popups/yes_no_popup.h"

#include "core/objects/engine_extensions.h"
#include "texts/battle.h"
#include "texts/common.h"

namespace Viza {

REGISTER_COMPONENT(YesNoPopup);
// Adds no code of its own, but its class name makes BaseScene::OpenPopup open a different popup by
// default.
REGISTER_COMPONENT(YesNoTextPopup);

void YesNoPopup::OnCreated() {
  Popup::OnCreated();
  OnlyButtonClosable = true;
}

void YesNoPopup::SetPopup(std::string_view title, std::string_view body, std::string_view yes,
                          std::string_view no, bool forcedWordWrapping) {
  titleText->text = title;
  bodyText->text = body;
  if (forcedWordWrapping) bodyText->wrap = true;
  yesText->text = yes.empty() ? Texts::yesText() : yes;
  noText->text = no.empty() ? Texts::noText() : no;
  // Copies from yesText, which already has the default if `yes` was empty. The urgent label is
  // optional.
  if (urgentYesText) urgentYesText->text = yesText->text;
  SetButtonsUrgent(false);
}
void YesNoPopup::SetUrgentPopup(std::string_view title, std::string_view body, std::string_view yes,
                                std::string_view no, bool forcedWordWrapping) {
  SetPopup(title, body, yes, no, forcedWordWrapping);
  // Must come after SetPopup, which switches back to the normal buttons.
  SetButtonsUrgent(true);
}

void YesNoPopup::AddLine(std::string_view line) {
  bodyText->text = bodyText->text.GetDisplayedText() + "\n" + std::string(line);
}

void YesNoPopup::SetButtonsUrgent(bool urgent) {
  using EngineExtensions::SetActiveSafetly;
  SetActiveSafetly(yesButton, !urgent);
  SetActiveSafetly(closeButton, !urgent);
  SetActiveSafetly(urgentYesButton, urgent);
  SetActiveSafetly(urgentCloseButton, urgent);
}

void YesNoPopup::OnYes() {
  // The handlers must run before Close, since CloseByManager removes them.
  onYes.Raise();
  Close();
}

void YesNoPopup::PreviewClosing() {
  SetPopup(Texts::notificationTitle(), Texts::battleHeldUpText());  // the longest question
  AddLine(Texts::gameThenClosesText());
}

void YesNoPopup::CloseByManager() {
  Popup::CloseByManager();
  onYes.RemoveCodeHandlers();
}

}  // namespace Viza
