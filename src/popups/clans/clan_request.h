#pragma once
#include <utility>
#include <vector>

#include "core/popups/spinner_popup.h"
#include "core/scenes/spotlight.h"
#include "player/backend/clan_component.h"
#include "player/backend/cloud_script_error.h"
#include "texts/text_producer.h"

namespace Viza {

/// Refusals that have words of their own for one request.
using ClanRefusals = std::vector<std::pair<ClanErrorCode, Texts::Producer>>;

/// Tells the player why something about clans didn't work.
void TellClanRefusal(const CloudScriptError& error, const ClanRefusals& own = {});

/// Asks first. The texts may hold names: no tags count in them.
void AskAboutClan(std::string_view title, std::string_view question, const Referable* asker,
                  std::function<void()> onYes);

/// Runs an operation of the ClanComponent behind a spinner. The request gets what to do after either end:
///
///     RunClanRequest([](auto... ends) { return ClanComponent::Leave(ends...); }, [this] { Close(); });
///
/// It belongs to the scene, so that it ends even if the popup that asked has gone. A refusal is told; whoever
/// shows what it proves wrong hears of it in `onRefused`.
template <class Request, class OnSuccess>
void RunClanRequest(const Request& request, OnSuccess onSuccess, ClanRefusals own = {},
                    std::function<void(ClanErrorCode)> onRefused = {}) {
  const auto stopWaiting = ShowSpinner();
  Spotlight::sceneCommand()->Start(request(
      [=](const auto&... results) {
        stopWaiting();
        onSuccess(results...);
      },
      [=, own = std::move(own)](const CloudScriptError& error) {
        stopWaiting();
        TellClanRefusal(error, own);
        if (error.ClanError && onRefused) onRefused(*error.ClanError);
      }));
}

}  // namespace Viza
