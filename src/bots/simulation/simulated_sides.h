#pragma once
#include <array>
#include <cstdint>
#include <vector>

#include "bots/simulation/simulated_battle.h"
#include "rules/bots/alg_bot_deck.h"

namespace Viza {

struct SimulationData;

/// Returns the two sides for a duel from `set`. The same arguments give the same sides.
std::array<SimulatedSide, 2> PickDuelSides(const SimulationData& set, const std::vector<AlgBotDeck>& botDecks,
                                           std::int32_t seed);

/// Returns a simulated person, and the bot that plays against or with them. `trophy` and `winStreak` are the
/// person's. The bot's level and deck are chosen as in the game.
std::array<SimulatedSide, 2> PickPersonAndBot(int trophy, int winStreak, const BotStrategy& personStrategy,
                                              const std::vector<AlgBotDeck>& botDecks, std::int32_t seed,
                                              GameMode mode = GameMode::Battle);

/// Returns two simulated persons, each with this number of trophies.
std::array<SimulatedSide, 2> PickTwoPersons(int trophy, const BotStrategy& personStrategy,
                                            const std::vector<AlgBotDeck>& botDecks, std::int32_t seed);

/// Returns two sides with random decks of the same level, drawn from all towers. Each deck has two or three
/// damage dealers.
std::array<SimulatedSide, 2> PickEqualSides(int level, const BotStrategy& strategy, std::int32_t seed);

}  // namespace Viza
