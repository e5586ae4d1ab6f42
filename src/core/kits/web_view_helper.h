#pragma once
#include <optional>
#include <string>

/// Shows web pages of the game, here in the system's browser.
namespace Viza::WebViewHelper {

/// The decks that most players of a trophy tier use.
void OpenMostPopularDecks(std::optional<int> tier);
/// Further requests are ignored while the browser comes up. Without an address, the page is still to come.
void OpenWebView(const std::string& address);

}  // namespace Viza::WebViewHelper
