#pragma once
#include <string>
#include <string_view>

#include "engine/in_game.h"

/// Texts that nobody else may see, such as the tokens of a sign-in: in a file that only its owner can read.
///
/// Every change is on disk at once. Neither keys nor values belong into a log.
namespace Engine::ProtectedStorage {

std::string Get(std::string_view key, std::string_view otherwise = {});
void Set(std::string_view key, std::string_view value);

}  // namespace Engine::ProtectedStorage
