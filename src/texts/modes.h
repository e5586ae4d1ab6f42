#pragma once
#include <string>
#include <string_view>

namespace Viza {
enum class GameMode;
}

/// Texts of the game modes, including dungeons, and of matchmaking.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/modes.inc"
#undef KEY

std::string GetGameModeString(GameMode mode);

}  // namespace Viza::Texts
