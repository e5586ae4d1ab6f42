#include "popups/clans/clan_request.h"

#include <algorithm>

#include "core/popups/toast_message.h"
#include "core/popups/yes_no_popup.h"
#include "player/backend/failure_text.h"
#include "texts/clans.h"
#include "texts/failures.h"

namespace Viza {

static std::string_view WordsFor(const CloudScriptError& error, const ClanErrorTexts& own) {
  if (error.APIError && error.APIError->Error == AccountErrorCode::GroupNameNotAvailable)
    return Texts::clanError_groupNameNotAvailable();
  if (!error.ClanError) return FailureText(error.Reason);
  const auto words = std::ranges::find(own, *error.ClanError, &ClanErrorTexts::value_type::first);
  return words == own.end() ? ToastMessage::TextOf(*error.ClanError) : words->second();
}

void ShowClanError(const CloudScriptError& error, const ClanErrorTexts& own) {
  const std::string_view words = WordsFor(error, own);
  // The client's clan data may be out of date.
  if (error.ClanError == ClanErrorCode::JoinedAlready || error.ClanError == ClanErrorCode::NotClanMember)
    ClanComponent::Load();
  ToastMessage::instance()->ShowMessageWithSound(words.empty() ? Texts::alertPopupFailedWithUnknown()
                                                               : words);
}

void OpenConfirmation(std::string_view title, std::string_view question, const Referable* asker,
                      std::function<void()> onYes) {
  Spotlight::sceneCommand()->OpenPopup<YesNoTextPopup>([&](YesNoTextPopup& popup) {
    popup.SetPopup(title, question);
    popup.onYes.Add(asker, std::move(onYes));
  });
}

}  // namespace Viza
