#pragma once
#include <string_view>

/// Texts of signing in, and of problems with the account, the connection or the version.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/session.inc"
#undef KEY

}  // namespace Viza::Texts
