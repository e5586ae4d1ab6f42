#pragma once
#include <filesystem>
#include <string>
#include <utility>
#include <vector>

#include "online/service_transport.h"
#include "rules/bots/alg_bot_deck.h"
#include "rules/bots/bot_deck_info.h"

namespace Viza {

class Chance;

/// The service that knows how to play: leads bots in their battles, offers them decks, and takes reports of
/// how it went. It remembers nothing of a battle: each snapshot holds all that counts.
class PlayService {
 public:
  /// With the decks and names in a folder; empty or missing, it has none.
  PlayService(const std::filesystem::path& folder, Chance& chance);
  PlayService(std::vector<AlgBotDeck> botDecks, std::vector<std::string> names, Chance& chance)
      : m_botDecks(std::move(botDecks)), m_names(std::move(names)), m_chance(chance) {}

  /// The path starts behind the service's own name: "/ai-play/init/tower-quorin/1.0.0".
  ServiceReply Answer(const ServiceRequest& request);
  /// As whom a bot is to meet this opponent; for the room service, which is asked.
  BotDeckInfo GetBotDeck(const BotDeckInfo::RequestParam& opponent);
  /// What bots are called.
  const std::vector<std::string>& Names() const { return m_names; }

 private:
  ServiceReply Play(const ServiceRequest& request);
  ServiceReply OfferDecks(const ServiceRequest& request);

  std::vector<AlgBotDeck> m_botDecks;
  std::vector<std::string> m_names;
  Chance& m_chance;
};

}  // namespace Viza
