#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/in_game.h"

namespace Engine {

/// Reads a file that came with the program, by its path below assets/, such as
/// "content/titledata/skills.json". Returns nullopt if there is no such file.
std::optional<std::string> ReadAsset(std::string_view name);

}  // namespace Engine
