#include "popups/clans/clan_request.h"

#include <algorithm>

#include "core/popups/toast_message.h"
#include "core/popups/yes_no_popup.h"
#include "player/backend/cloud_script_error.h"

namespace Viza {

void TellClanRefusal(const CloudScriptError& error, const ClanRefusals& own) {
  ToastMessage& toast = *ToastMessage::instance();
  if (!error.ClanError) return toast.ShowMessageWithSound(Texts::notYetTryLater());
  const auto words = std::ranges::find(own, *error.ClanError, &ClanRefusals::value_type::first);
  if (words != own.end()) return toast.ShowMessageWithSound(words->second());
  toast.ShowMessage(*error.ClanError);
}

void AskAboutClan(std::string_view title, std::string_view question, const Referable* asker,
                  std::function<void()> onYes) {
  Spotlight::sceneCommand()->OpenPopup<YesNoTextPopup>([&](YesNoTextPopup& popup) {
    popup.SetPopup(title, question);
    popup.onYes.Add(asker, std::move(onYes));
  });
}

}  // namespace Viza
