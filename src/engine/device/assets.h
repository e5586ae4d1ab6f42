#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/in_game.h"

namespace Engine {

/// A file that came with the program, by its path below assets/, such as "content/sealed.json". Missing is
/// an answer, not an error.
std::optional<std::string> ReadAsset(std::string_view name);

}  // namespace Engine
