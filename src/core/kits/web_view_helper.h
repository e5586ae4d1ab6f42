#pragma once
#include <optional>
#include <string>

/// Opens the game's web pages in the system's browser.
namespace Viza::WebViewHelper {

/// Shows the decks that players of a trophy tier use most.
void OpenMostPopularDecks(std::optional<int> tier);
/// Ignores further calls while the browser starts. Without an address, a "coming soon" message appears.
void OpenWebView(const std::string& address);

}  // namespace Viza::WebViewHelper
