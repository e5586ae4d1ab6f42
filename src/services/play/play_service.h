#pragma once
#include <filesystem>
#include <string>
#include <utility>
#include <vector>

#include "online/service_transport.h"
#include "rules/bots/alg_bot_deck.h"
#include "rules/bots/bot_deck_info.h"

namespace Viza {

class RandomSource;

/// Chooses the actions of bots in battles, and offers decks for them. Each request for actions contains a
/// snapshot of the battle. Reports about battles are accepted, but not stored.
class PlayService {
 public:
  /// Loads the bots' deck templates and names from a folder. If the folder doesn't exist, both lists are
  /// empty.
  PlayService(const std::filesystem::path& folder, RandomSource& random);
  PlayService(std::vector<AlgBotDeck> botDecks, std::vector<std::string> names, RandomSource& random)
      : m_botDecks(std::move(botDecks)), m_botNames(std::move(names)), m_random(random) {}

  /// Answers a request. Its path is without the leading "/play", for example
  /// "/ai-play/init/tower-quorin/1.0.0".
  ServiceReply Handle(const ServiceRequest& request);
  /// Returns a name and statistics for a bot that plays with `opponent`.
  BotDeckInfo CreateBotProfile(const BotDeckInfo::RequestParam& opponent);
  /// The bots' nicknames.
  const std::vector<std::string>& GetBotNames() const { return m_botNames; }

 private:
  ServiceReply HandlePlay(const ServiceRequest& request);
  ServiceReply HandleBotDecks(const ServiceRequest& request);

  std::vector<AlgBotDeck> m_botDecks;
  std::vector<std::string> m_botNames;
  RandomSource& m_random;
};

}  // namespace Viza
