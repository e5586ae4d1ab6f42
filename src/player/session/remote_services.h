#pragma once
#include <string>

namespace Viza {

/// Leads the current world's clients to a `services` program: "http://HOST:PORT", accounts and content by
/// HTTP and rooms by UDP. Throws std::invalid_argument when the address is of another form.
void ConnectToServices(const std::string& address);

}  // namespace Viza
