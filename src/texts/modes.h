#pragma once
#include <string>
#include <string_view>

namespace Viza {
enum class GameMode;
}

/// The modes, dungeons among them, and the search for somebody to play with.
namespace Viza::Texts {

#define KEY(name) std::string_view name();
#include "texts/keys/modes.inc"
#undef KEY

std::string GetGameModeString(GameMode mode);

}  // namespace Viza::Texts
