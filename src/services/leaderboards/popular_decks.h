#pragma once
#include <filesystem>
#include <map>
#include <string>
#include <unordered_map>
#include <vector>

#include "rules/language.h"
#include "rules/towers/tower_types.h"
#include "services/database.h"

namespace Viza {

/// Counts how often each deck wins and loses in Battle mode, by the trophy tier of its player. Also creates a
/// page that shows the most played decks.
class PopularDecks {
 public:
  /// The page's pictures come from the subfolder "pictures" of `generatedContent`. If a picture is missing,
  /// the page only shows the name.
  PopularDecks(Database& database, const std::filesystem::path& generatedContent);

  void AddBattle(int tier, KingTowerType king, std::vector<VizaType> towers, bool hasWon);
  /// Returns a page with the most played decks of the tier, as HTML. If the tier has none yet, the page shows
  /// the most played decks of all tiers.
  std::string WritePage(int tier, VimoLanguage language) const;

 private:
  struct Deck {
    KingTowerType king{};
    std::vector<VizaType> towers;
    int games = 0, wins = 0;
  };
  std::vector<Deck> FindMostPlayed(const char* sql, int tier) const;
  using Styles = std::map<std::string, std::string_view>;  // CSS rules by their class names
  /// Returns the HTML of a tile. Adds the CSS rule for its picture to `styles`.
  std::string WriteTile(const std::string& picture, std::string_view name, Styles& styles) const;

  Database& m_database;
  std::filesystem::path m_pictureFolder;
  // Cached CSS rules with their pictures, by class name.
  mutable std::unordered_map<std::string, std::string> m_pictureStyles;
};

}  // namespace Viza
