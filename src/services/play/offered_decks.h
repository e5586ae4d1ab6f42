#pragma once
#include <array>

namespace Viza {

/// How many trophies the decks that challenge a player are apart from what he should meet: one is weaker, two
/// are equals, one is stronger.
inline constexpr std::array kOfferedDecks{-300, 0, 0, 300};

}  // namespace Viza
