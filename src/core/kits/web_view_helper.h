#pragma once
#include <optional>
#include <string>

/// Opens the game's web pages in the system's browser.
namespace Viza::WebViewHelper {

/// Shows the decks that players of a trophy tier use most.
void OpenMostPopularDecks(std::optional<int> tier);
/// Opens the address in the browser, or shows a "coming soon" message if it is empty. Ignores further calls
/// while the browser starts.
void OpenWebView(const std::string& address);

}  // namespace Viza::WebViewHelper
