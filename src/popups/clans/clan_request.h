#pragma once
#include <utility>
#include <vector>

#include "core/popups/spinner_popup.h"
#include "core/scenes/spotlight.h"
#include "player/backend/clan_component.h"
#include "player/backend/cloud_script_error.h"
#include "texts/text_getter.h"

namespace Viza {

/// Messages that replace the usual ones for some refusals of a request.
using ClanErrorTexts = std::vector<std::pair<ClanErrorCode, Texts::TextGetter>>;

void HandleClanError(const CloudScriptError& error, const ClanErrorTexts& customTexts = {});

/// Asks the player for confirmation. Markup in the texts has no effect, because they may contain names
/// entered by players.
void AskForConfirmation(std::string_view title, std::string_view question, const Referable* owner,
                        std::function<void()> onYes);

/// Runs an operation of ClanComponent while showing a spinner. `request` receives the callbacks for success
/// and failure:
///
///     RunClanRequest([](auto... callbacks) { return ClanComponent::Leave(callbacks...); },
///                    [this] { Close(); });
///
/// The operation belongs to the scene, so it is completed even if the popup that started it has closed. A
/// refusal is shown to the player. `onRefused` can then update outdated data.
template <class Request, class OnSuccess>
void RunClanRequest(const Request& request, OnSuccess onSuccess, ClanErrorTexts customTexts = {},
                    std::function<void(ClanErrorCode)> onRefused = {}) {
  const auto hideSpinner = ShowSpinner();
  Spotlight::sceneCommand()->StartRoutine(request(
      [=](const auto&... results) {
        hideSpinner();
        onSuccess(results...);
      },
      [=, customTexts = std::move(customTexts)](const CloudScriptError& error) {
        hideSpinner();
        HandleClanError(error, customTexts);
        if (error.ClanError && onRefused) onRefused(*error.ClanError);
      }));
}

}  // namespace Viza
