#pragma once
#include <filesystem>
#include <string>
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
  /// A tile, and its picture among the page's styles when it is new there.
  std::string Tile(const std::string& picture, std::string_view name, std::string& styles) const;

  Database& m_database;
  std::filesystem::path m_pictures;
};

}  // namespace Viza
