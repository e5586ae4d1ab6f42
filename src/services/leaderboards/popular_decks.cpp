#include "services/leaderboards/popular_decks.h"

#include <algorithm>
#include <ranges>

#include "engine/describe.h"
#include "engine/device/encoding.h"
#include "engine/device/whole_file.h"
#include "engine/format.h"
#include "engine/string_utils.h"
#include "rules/towers/viza_type.h"
#include "texts/enum_texts.h"
#include "texts/languages.h"
#include "texts/text_table.h"
#include "texts/towers.h"

namespace Viza {

static constexpr std::string_view kStyles = R"(
:root { color-scheme: dark }
body { margin: 0 auto; max-width: 40rem; padding: 1.5rem 1rem 3rem; color: #fff; text-align: center;
  font: 1rem/1.4 "Noto Sans", system-ui, sans-serif; background: #1c1145 linear-gradient(#4a2fa0, #1c1145 24rem) no-repeat }
h1 { margin: 0; font-size: 2rem; text-shadow: 0 .15rem 0 #0006 }
p { margin: .25rem 0 1.5rem; color: #cbbcff }
ol { margin: 0; padding: 0; list-style: none }
li { margin: .75rem 0; padding: .75rem 1rem; border-radius: 1rem; background: #2d1f72; box-shadow: 0 .2rem 0 #0005 }
li:first-child { background: #7b52e0 }
div { display: flex; justify-content: center; align-items: start; gap: .4rem }
i { flex: 0 1 4.4rem; min-width: 0; font-size: .62rem; font-style: normal }
i::before { content: ""; display: block; aspect-ratio: 1; background: center/contain no-repeat }
small { display: block; margin-top: .5rem; font-size: .9rem; color: #e4dcff }
)";

PopularDecks::PopularDecks(Database& database, const std::filesystem::path& generatedContent)
    : m_database(database), m_pictureFolder(generatedContent / "pictures") {
  m_database.EnsureTables(
      "CREATE TABLE IF NOT EXISTS decks(tier INTEGER NOT NULL, deck TEXT NOT NULL, games INTEGER NOT NULL, "
      "wins INTEGER NOT NULL, PRIMARY KEY(tier, deck)) STRICT, WITHOUT ROWID");
}

/// Counts a game with this deck. The deck is stored as "Frozen,Electric,Fire …", with the king first. The
/// towers are sorted, so their order in the hand doesn't matter.
void PopularDecks::AddBattle(int tier, KingTowerType king, std::vector<VizaType> towers, bool hasWon) {
  std::ranges::sort(towers);
  std::string deck(NameOf(king));
  for (const VizaType tower : towers) deck += "," + std::string(NameOf(tower));
  m_database.Run(
      "INSERT INTO decks VALUES(?,?,1,?) ON CONFLICT DO UPDATE SET games=games+1, wins=wins+excluded.wins",
      std::int64_t{tier}, deck, std::int64_t{hasWon});
}

std::vector<PopularDecks::Deck> PopularDecks::FindMostPlayed(const char* sql, int tier) const {
  std::vector<Deck> decks;
  for (Rows rows = m_database.Query(sql, std::int64_t{tier}); rows.Next();) {
    Deck& deck = decks.emplace_back();
    const std::string names = rows.Text(0);
    for (const auto part : std::views::split(names, ',')) {
      const std::string_view name(part.begin(), part.end());
      if (const auto king = ValueOf<KingTowerType>(name); king && part.begin() == names.begin()) {
        deck.king = *king;
      } else if (const auto tower = ValueOf<VizaType>(name)) {
        deck.towers.push_back(*tower);
      }
    }
    deck.games = static_cast<int>(rows.Int(1));
    deck.wins = static_cast<int>(rows.Int(2));
  }
  return decks;
}

std::string PopularDecks::WriteTile(const std::string& picture, std::string_view name, Styles& styles) const {
  std::string cssClass = picture;
  std::ranges::replace(cssClass, '/', '-');
  std::string& rule = m_pictureStyles[cssClass];
  if (rule.empty())
    if (const auto bytes = ReadWholeFile(m_pictureFolder / (picture + ".png")))
      rule =
          "." + cssClass + "::before{background-image:url(data:image/png;base64," + ToBase64(*bytes) + ")}\n";
  styles[cssClass] = rule;
  return Format("<i class=\"{0}\">{1}</i>", cssClass, name);
}

std::string PopularDecks::WritePage(int tier, VimoLanguage language) const {
  const Texts::LanguageScope scope(language);
  std::vector<Deck> decks = FindMostPlayed(
      "SELECT deck, games, wins FROM decks WHERE tier=? ORDER BY games DESC, wins DESC, deck LIMIT 10", tier);
  const bool hasTierDecks = !decks.empty();
  if (!hasTierDecks)
    decks = FindMostPlayed(
        "SELECT deck, sum(games) AS g, sum(wins) AS w FROM decks WHERE tier<>? GROUP BY deck "
        "ORDER BY g DESC, w DESC, deck LIMIT 10",
        tier);
  Styles styles;
  std::string list;
  for (const Deck& deck : decks) {
    list += "<li><div>" +
            WriteTile("king/" + ToSnakeCase(NameOf(deck.king)), Texts::kingInfos[deck.king].name, styles);
    for (const VizaType tower : deck.towers)
      list += WriteTile("tower/" + ToSnakeCase(NameOf(tower)) + "_full_card", Texts::vizaInfos[tower].name,
                        styles);
    list += "</div><small>" + Format(Texts::topDecksRecord(), deck.games, 100 * deck.wins / deck.games) +
            "</small></li>\n";
  }
  std::string allStyles(kStyles);
  for (const auto& [mark, rule] : styles) allStyles += rule;
  const std::string about = decks.empty()  ? std::string(Texts::topDecksEmpty())
                            : hasTierDecks ? Format(Texts::topDecksOfTier(), tier)
                                           : std::string(Texts::topDecksOfAllTiers());
  return Format(
      "<!doctype html>\n<html lang=\"{0}\"><head><meta charset=\"utf-8\"><title>{1}</title>"
      "<meta name=\"viewport\" content=\"width=device-width\"><style>{2}</style></head>\n"
      "<body><h1>{1}</h1><p>{3}</p><ol>\n{4}</ol></body></html>\n",
      GetLanguageInfo(language).code, Texts::topDecks(), allStyles, about, list);
}

}  // namespace Viza
