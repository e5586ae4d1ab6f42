#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "bots/bot_config.h"
#include "engine/world.h"

namespace Viza {

class Chance;
class PlayService;

/// A world for battles that nobody watches: with the content of the game and, for bots that ask it, a play
/// service at hand. All its chance comes from the seed.
class SimulatedWorld {
 public:
  /// Who comes to play there finds the decks and names that are known.
  explicit SimulatedWorld(std::int32_t seed, const BotKnowledge& knowledge = {});
  ~SimulatedWorld();
  World& operator*() const { return *m_world; }
  World* operator->() const { return m_world.get(); }

  /// Gets what is told to the service that records battles.
  std::function<void(const std::string& snapshot)> onPlayData;

  /// A file below assets/content/. Throws when it is missing.
  static std::string ReadContent(const std::string& name);

 private:
  std::unique_ptr<Chance> m_chance;
  std::unique_ptr<PlayService> m_service;
  std::unique_ptr<World> m_world;
};

}  // namespace Viza
