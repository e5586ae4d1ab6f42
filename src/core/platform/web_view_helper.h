#pragma once
#include <optional>
#include <string>

/// Opens web pages in the system's browser.
namespace Viza::WebViewHelper {

/// Opens a web page with the most popular decks of a trophy tier.
void OpenMostPopularDecks(std::optional<int> tier);
/// Opens the address in the browser, or shows a "coming soon" message if it is empty. Further addresses are
/// ignored for two seconds, while the browser starts.
void OpenWebView(const std::string& address);

}  // namespace Viza::WebViewHelper
