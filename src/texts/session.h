#pragma once
#include <string_view>

/// Signing in, and what keeps a player from the services.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/session.inc"
#undef KEY

}  // namespace Viza::Texts
