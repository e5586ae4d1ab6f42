#pragma once
#include <array>

namespace Viza {

/// How many trophies the decks that challenge a player are apart from what he should meet: one is weaker, two
/// are equals, one is stronger.
inline constexpr std::array kOfferedDecks{-300, 0, 0, 200};

/// Against new players every bot plays like a beginner, and whoever taps at random would beat it. So the
/// strongest of them has a deck with which even a beginner wins now and then; never the very first, nor when
/// the player has lost.
inline constexpr int kLuckyDeck = 1'500;
constexpr bool IsLucky(int apart, int middle, int winStreak) {
  return apart > 0 && middle < 500 && winStreak > 0;
}

/// For how many trophies a deck is offered. With fewer than a thousand every bot plays like a beginner; so
/// the better half of those decks is offered for a thousand, and its critical damage tells how well it plays.
constexpr int OfferedFor(int deckTrophy) {
  constexpr int kFirstGood = 500, kThousand = 1'000;
  return deckTrophy >= kFirstGood && deckTrophy < kThousand ? kThousand : deckTrophy;
}

}  // namespace Viza
