#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "bots/simulation/simulated_battle.h"
#include "rules/bots/alg_bot_deck.h"

namespace Viza {

struct SimulationData;

/// Who plays a duel of a set. The number of the duel decides.
std::array<SimulatedSide, 2> DrawSides(const SimulationData& set, const std::vector<AlgBotDeck>& botDecks,
                                       std::int32_t seed);

/// A person with so many trophies and wins in a row, played by a strategy, and the bot that comes when nobody
/// else does. It finds its deck as in the game.
std::array<SimulatedSide, 2> DrawPersonAndBot(int trophy, int winStreak, const BotStrategy& person,
                                              const std::vector<AlgBotDeck>& botDecks, std::int32_t seed,
                                              GameMode mode = GameMode::Battle);

/// Two persons with so many trophies.
std::array<SimulatedSide, 2> DrawFriends(int trophy, const BotStrategy& person,
                                         const std::vector<AlgBotDeck>& botDecks, std::int32_t seed);

/// Two decks from all towers, equally grown: each with two or three dealers and something that helps them.
std::array<SimulatedSide, 2> DrawEqualSides(int level, const BotStrategy& strategy, std::int32_t seed);

}  // namespace Viza
