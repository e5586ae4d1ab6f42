#pragma once
#include <string>
#include <string_view>

#include "engine/using_engine.h"

/// Secret texts, such as sign-in tokens, in a file that only its owner can read.
///
/// Every change is saved immediately. Neither keys nor values may be logged.
namespace Engine::ProtectedStorage {

std::string Get(std::string_view key, std::string_view defaultValue = {});
void Set(std::string_view key, std::string_view value);

}  // namespace Engine::ProtectedStorage
