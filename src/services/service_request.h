#pragma once
#include <string>
#include <string_view>

#include "engine/using_engine.h"
#include "online/service_transport.h"

namespace Engine {
struct WebRequest;
}

namespace Viza {

inline constexpr std::size_t kMaxBodyBytes = 1 << 17;  // limit for the body of a request, in bytes

/// The path of the web page that `PopularDecks` creates.
inline constexpr std::string_view kDecksPagePath = "/popular-decks";

/// Converts a client's web request into the form in which the server would receive it over the network.
/// `address` is the server's address, with which the request's address begins.
ServiceRequest ToServiceRequest(const WebRequest& request, std::string_view address);

/// Returns the value for a name in "name=value&name=value"; empty if it is missing.
std::string QueryValue(std::string_view query, std::string_view name);

}  // namespace Viza
