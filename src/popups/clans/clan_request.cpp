#include "popups/clans/clan_request.h"

#include <algorithm>

#include "core/popups/toast_message.h"
#include "core/popups/yes_no_popup.h"
#include "player/backend/failure_text.h"
#include "texts/clans.h"
#include "texts/failures.h"

namespace Viza {

static std::string_view ErrorTextFor(const CloudScriptError& error, const ClanErrorTexts& customTexts) {
  if (error.APIError && error.APIError->Error == AccountErrorCode::GroupNameNotAvailable)
    return Texts::clanError_groupNameNotAvailable();
  if (!error.ClanError) return FailureText(error.Reason);
  const auto text = std::ranges::find(customTexts, *error.ClanError, &ClanErrorTexts::value_type::first);
  return text == customTexts.end() ? ToastMessage::TextOf(*error.ClanError) : text->second();
}

void HandleClanError(const CloudScriptError& error, const ClanErrorTexts& customTexts) {
  const std::string_view text = ErrorTextFor(error, customTexts);
  // The client's clan data may be out of date.
  if (error.ClanError == ClanErrorCode::JoinedAlready || error.ClanError == ClanErrorCode::NotClanMember)
    ClanComponent::Load();
  ToastMessage::instance()->ShowMessageWithSound(text.empty() ? Texts::alertPopupFailedWithUnknown() : text);
}

void AskForConfirmation(std::string_view title, std::string_view question, const Referable* owner,
                        std::function<void()> onYes) {
  Spotlight::sceneCommand()->OpenPopup<YesNoTextPopup>([&](YesNoTextPopup& popup) {
    popup.SetPopup(title, question);
    popup.onYes.Add(owner, std::move(onYes));
  });
}

}  // namespace Viza
