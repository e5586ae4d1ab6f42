#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <string>

#include "bots/bot_config.h"
#include "engine/world.h"

namespace Viza {

class RandomSource;
class PlayService;

/// A world for simulated battles, with the game's constants and a play service for the bots that need one.
/// Its random numbers depend on the seed.
class SimulatedWorld {
 public:
  /// `botContent` contains the decks and names that the play service offers.
  explicit SimulatedWorld(std::int32_t seed, const BotContent& botContent = {});
  ~SimulatedWorld();
  World& operator*() const { return *m_world; }
  World* operator->() const { return m_world.get(); }

  /// Called with each snapshot that is sent to the play service for recording.
  std::function<void(const std::string& snapshot)> onPlayData;

  /// Reads a file below assets/content/. Throws an exception if it is missing.
  static std::string ReadContent(const std::string& name);

 private:
  std::unique_ptr<RandomSource> m_random;
  std::unique_ptr<PlayService> m_service;
  std::unique_ptr<World> m_world;
};

}  // namespace Viza
