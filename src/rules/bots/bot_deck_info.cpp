#include "rules/bots/bot_deck_info.h"

#include <algorithm>
#include <optional>
#include <ranges>

#include "engine/format.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/read_number.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/constants/board.h"
#include "rules/constants/lobby.h"
#include "rules/random_number_gen.h"

namespace Viza {

PelkBotDeckInfo PelkBotDeckInfo::CreateFromJSON(std::string_view list) {
  return {ReadJson<std::vector<Deck>>(list).value_or(std::vector<Deck>())};
}

const PelkBotDeckInfo::Deck& PelkBotDeckInfo::PickDeck() const {
  const auto drawn = static_cast<float>(RandomNumberGen::NextDouble());
  float sum = 0;
  for (std::size_t i = 0; i < decks.size(); ++i) {
    sum += decks[i].prob;
    if (sum < drawn) continue;
    Log(Format("picked {0}th! (accumed = {1}, pick = {2}", i, sum, drawn));
    return decks[i];
  }
  return decks.back();
}

// ---- Parsing a deck's note

static std::vector<std::string_view> Split(std::string_view text, char at) {
  std::vector<std::string_view> parts;
  for (const auto part : std::views::split(text, at)) parts.emplace_back(part.begin(), part.end());
  return parts;
}

struct NamedLevel {
  std::string name;
  int level;
};
/// Returns the first letters that are followed by a number, with this number: "Fire" and 3 for "Fire3".
static std::optional<NamedLevel> ReadNamedLevel(std::string_view token) {
  const auto isDigit = [](char letter) { return letter >= '0' && letter <= '9'; };
  const auto isLetter = [](char letter) { return (letter | 32) >= 'a' && (letter | 32) <= 'z'; };
  for (std::size_t digits = 1; digits < token.size(); ++digits) {
    if (!isDigit(token[digits]) || !isLetter(token[digits - 1])) continue;
    std::size_t start = digits, end = digits;
    while (start > 0 && isLetter(token[start - 1])) --start;
    while (end < token.size() && isDigit(token[end])) ++end;
    const auto level = ReadNumber<int>(token.substr(digits, end - digits));
    if (!level) return std::nullopt;
    return NamedLevel{std::string(token.substr(start, digits - start)), *level};
  }
  return std::nullopt;
}

// ---- The bot's data

PelkBotDeckInfo::Strength PelkBotDeckInfo::GetStrength(int trophy, int criticalDamage) {
  if (trophy < 300) return {0.8f, 3};
  if (trophy < 1000 || criticalDamage <= 120) return {0.7f, 4};
  if (criticalDamage <= 140) return {0.6f, 6};
  if (criticalDamage <= 160) return {0.5f, 7};
  if (criticalDamage <= 200) return {0.4f, 7};
  if (criticalDamage <= 240) return {0.3f, 9};
  return {0, 10};
}

static int RollTrophy(GameMode mode, int base) {
  constexpr int kTrophyLimit = Constants::MAX_BEGINNER_BATTLE_TROPHY;
  const int trophy = std::max(0, RandomNumberGen::Next(100) + base - 50);
  if (mode == GameMode::Battle || trophy < kTrophyLimit) return trophy;
  return kTrophyLimit - 300 + RandomNumberGen::Next(300);
}

bool PelkBotDeckInfo::MakeBotDeckInfo(GameMode mode, const Deck& deck, BotDeckInfo::Data& data) {
  const std::vector<std::string_view> parts = Split(deck.note, '-');
  if (parts.size() < 3) return false;
  const auto critical = ReadNumber<int>(parts[2]);
  const std::vector<std::string_view> tokens = Split(parts[0], ',');
  const auto king = ReadNamedLevel(parts[1]);
  if (!critical || !king || tokens.size() < Constants::handVizaCount) return false;
  std::vector<BotDeckInfo::Tower> towers;
  for (const std::string_view token : tokens | std::views::take(Constants::handVizaCount)) {
    const auto tower = ReadNamedLevel(token);
    if (!tower) return false;
    towers.push_back({tower->name, tower->level});
  }

  data.kingTower = {king->name, king->level};
  data.towers = std::move(towers);
  data.criticalDamage = *critical + RandomNumberGen::Next(20);
  data.trophy = RollTrophy(mode, GameModeHelper::IsCoopLike(mode) ? deck.trophy : data.trophy);
  const Strength strength = GetStrength(deck.trophy, *critical);
  data.epsilon = strength.epsilon;
  data.botLevel = strength.botLevel;
  Log("Parse Success of " + deck.note);
  Log(Format("CD = {0} trophy = {1} epsilon = {2} botLevel = {3}", data.criticalDamage, data.trophy,
             data.epsilon, data.botLevel));
  return true;
}

}  // namespace Viza
