#pragma once
#include <string_view>

/// Texts of the lobby, the guides for beginners and the push notifications.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/lobby.inc"
#undef KEY

}  // namespace Viza::Texts
