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

/// Controls bots in their battles, offers decks for them, and accepts reports about battles. It stores
/// nothing about a battle, because each request for a bot's actions contains a snapshot of the battle.
class PlayService {
 public:
  /// Loads the decks and names from a folder. If the folder doesn't exist, there are none.
  PlayService(const std::filesystem::path& folder, Chance& chance);
  PlayService(std::vector<AlgBotDeck> botDecks, std::vector<std::string> names, Chance& chance)
      : m_botDecks(std::move(botDecks)), m_names(std::move(names)), m_chance(chance) {}

  /// Answers a request. Its path is without the leading "/play", for example
  /// "/ai-play/init/tower-quorin/1.0.0".
  ServiceReply Answer(const ServiceRequest& request);
  /// Returns the name and the statistics that a bot shows to this opponent.
  BotDeckInfo GetBotDeck(const BotDeckInfo::RequestParam& opponent);
  /// The bots' nicknames.
  const std::vector<std::string>& Names() const { return m_names; }

 private:
  ServiceReply Play(const ServiceRequest& request);
  ServiceReply OfferDecks(const ServiceRequest& request);

  std::vector<AlgBotDeck> m_botDecks;
  std::vector<std::string> m_names;
  Chance& m_chance;
};

}  // namespace Viza
