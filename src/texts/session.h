#pragma once
#include <string_view>

/// Texts about signing in, accounts, the connection, interrupted battles and the game's version.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/session.inc"
#undef KEY

}  // namespace Viza::Texts
