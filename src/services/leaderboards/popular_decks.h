#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <unordered_map>
#include <vector>

#include "rules/towers/tower_types.h"
#include "services/database.h"

namespace Viza {

/// The decks that are played in duels, by the trophy tiers of their players; and a page that shows them.
class PopularDecks {
 public:
  /// The pictures are those that the build has made; without them the page has names only.
  PopularDecks(Database& database, const std::filesystem::path& built);

  void Count(int tier, KingTowerType king, std::vector<VizaType> towers, bool hasWon);
  /// HTML for the player's browser. A tier in which nobody has played yet shows the decks of all.
  std::string Page(int tier) const;

 private:
  struct Deck {
    KingTowerType king{};
    std::vector<VizaType> towers;
    int games = 0, wins = 0;
  };
  std::vector<Deck> Best(const char* sql, int tier) const;
  using Styles = std::map<std::string, std::string_view>;  // by the pictures that they show
  /// A tile, with its picture among the page's styles.
  std::string Tile(const std::string& picture, std::string_view name, Styles& styles) const;

  Database& m_database;
  std::filesystem::path m_pictures;
  mutable std::unordered_map<std::string, std::string> m_rules;  // that show them, as they were first read
};

}  // namespace Viza
