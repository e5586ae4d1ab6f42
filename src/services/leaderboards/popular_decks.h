#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <unordered_map>
#include <vector>

#include "rules/towers/tower_types.h"
#include "services/database.h"

namespace Viza {

/// Counts the decks that are played in duels, by the trophy tiers of their players. Also creates a page that
/// shows them.
class PopularDecks {
 public:
  /// The page's pictures come from the subfolder "pictures" of `built`. If there are none, the page only has
  /// names.
  PopularDecks(Database& database, const std::filesystem::path& built);

  void Count(int tier, KingTowerType king, std::vector<VizaType> towers, bool hasWon);
  /// Returns the page as HTML. If no duel has been counted in this tier yet, it shows the decks of all tiers.
  std::string Page(int tier) const;

 private:
  struct Deck {
    KingTowerType king{};
    std::vector<VizaType> towers;
    int games = 0, wins = 0;
  };
  std::vector<Deck> Best(const char* sql, int tier) const;
  using Styles = std::map<std::string, std::string_view>;  // CSS rules by their class names
  /// Returns the HTML of a tile, and adds the rule that shows its picture to `styles`.
  std::string Tile(const std::string& picture, std::string_view name, Styles& styles) const;

  Database& m_database;
  std::filesystem::path m_pictures;
  // Cached CSS rules with their pictures, by class name.
  mutable std::unordered_map<std::string, std::string> m_rules;
};

}  // namespace Viza
