#pragma once
#include <string>
#include <string_view>

#include "engine/in_game.h"
#include "online/service_transport.h"

namespace Engine {
struct WebRequest;
}

namespace Viza {

inline constexpr std::size_t kLongestBody = 1 << 17;  // to read more would take longer than a frame

/// The decks that others play, for the player's browser.
inline constexpr std::string_view kDecksPage = "/popular-decks";

/// What the services' program would read from the network. `address` is that of the service: the path
/// begins behind it.
ServiceRequest ToServiceRequest(const WebRequest& request, std::string_view address);

/// The value behind a name in "name=value&name=value"; empty when it is missing.
std::string QueryValue(std::string_view query, std::string_view name);

}  // namespace Viza
