#include "services/play/play_service.h"

#include <algorithm>
#include <array>
#include <cstdlib>
#include <limits>
#include <optional>
#include <ranges>
#include <stdexcept>

#include "engine/device/encoding.h"
#include "engine/format.h"
#include "engine/json.h"
#include "engine/read_number.h"
#include "engine/strict_json.h"
#include "rules/bots/alg_extact.h"
#include "rules/bots/bot_deck_info.h"
#include "rules/bots/bot_level.h"
#include "rules/constants/board.h"
#include "rules/constants/bots.h"
#include "rules/towers/rarity_rule.h"
#include "rules/towers/viza_type.h"
#include "services/play/play_advisor.h"
#include "services/random_source.h"
#include "services/request_json.h"
#include "services/service_request.h"

namespace Viza {

template <class T>
static T GetNumber(std::string_view query, std::string_view name, T defaultValue) {
  return ReadNumber<T>(QueryValue(query, name)).value_or(defaultValue);
}

/// Checks the deck templates by drawing some decks from each. Throws at the first mistake, so that it is
/// noticed when the server starts.
static void ValidateDecks(const std::vector<AlgBotDeck>& groups, const std::string& file) {
  constexpr int kDraws = 20;
  AlgRandomHelper random(1);
  for (const AlgBotDeck& group : groups) {
    if (group.decks.empty())
      throw std::runtime_error(Format("{0}: group {1}: expected at least one deck", file, group.groupId));
    for (const AlgDeck& deck : group.decks) {
      const auto index = &deck - group.decks.data();
      try {
        random.randRangeInt(group.criticalDamageRange);
        for (int i = 0; i < kDraws; ++i) {
          const AlgResultDeck drawn = AlgExtact::ExtractDeck(deck, random);
          if (drawn.towers.size() < Constants::handVizaCount)
            throw std::runtime_error("it has too few towers");
          for (const auto& [tower, level] : drawn.towers)
            if (level < 1 || RarityRule::IsMaxClassLevel(RarityRule::GetRarity(tower), level - 1))
              throw std::runtime_error(Format("{0} can't have class level {1}", tower, level));
        }
      } catch (const std::runtime_error& problem) {
        throw std::runtime_error(
            Format("{0}: group {1}, deck {2}: {3}", file, group.groupId, index, problem.what()));
      }
    }
  }
  for (int group = 1; group <= AlgGroupRule::GetGroup(std::numeric_limits<int>::max() - 1); ++group)
    if (std::ranges::count(groups, group, &AlgBotDeck::groupId) != 1)
      throw std::runtime_error(Format("{0}: expected exactly one group with the groupId {1}", file, group));
}

PlayService::PlayService(const std::filesystem::path& folder, RandomSource& random) : m_random(random) {
  if (!std::filesystem::exists(folder)) return;
  ReadFileStrictly(m_botDecks, folder / "botDecks.json");
  ReadFileStrictly(m_botNames, folder / "bot_names.json");
  ValidateDecks(m_botDecks, "botDecks.json");
}

ServiceReply PlayService::Handle(const ServiceRequest& request) {
  std::vector<std::string_view> parts;
  for (const auto part : std::views::split(std::string_view(request.path), '/'))
    if (!part.empty()) parts.emplace_back(part.begin(), part.end());
  const auto is = [&](std::size_t index, std::string_view name) {
    return index < parts.size() && parts[index] == name;
  };
  const bool isPlayer = is(0, Constants::PelkServiceType::AI);
  const bool isForRecorder = is(0, Constants::PelkServiceType::PushPlayData);
  if (is(0, "bot-deck")) return request.body.empty() ? HandleBotDecks(request) : ServiceReply{200, {}};
  if ((isPlayer || isForRecorder) && is(1, "init")) return {200, ToHex(m_random.GetBytes(8))};
  if (isPlayer && is(1, "play")) return HandlePlay(request);
  // Reports get an empty reply. They aren't stored, because they may come from untrusted clients.
  const bool isReport =
      is(0, Constants::PelkServiceType::ReportPlay) || is(0, Constants::PelkServiceType::ReportSimulation);
  if (isPlayer || isForRecorder || isReport) return {200, {}};
  return {404, {}};
}

/// Returns false if one of the side's lists is too long. With thousands of dice, an untrusted client could
/// keep the server busy.
static bool FitsOnABoard(const PlaySnapshot::PlayerData& side) {
  constexpr std::size_t kSlotCount = Constants::vizaFieldRow * Constants::vizaFieldColumn;
  const auto fits = [](const auto&... lists) { return ((lists.size() <= kSlotCount) && ...); };
  return fits(side.fieldTowers, side.skillStates, side.attackStates, side.gimmicks) &&
         side.handTowers.size() <= Constants::handVizaCount;
}

/// Returns the value for `Handicaps::minDiceToPowerUp`. Bots above `kMinBotLevelToPowerUp` may power up at
/// any time, bots of this level only when the board is nearly full, and weaker bots never.
static std::size_t GetMinDiceToPowerUp(int botLevel) {
  constexpr std::size_t kNearlyFull = 12, kNever = 99;
  if (botLevel < kMinBotLevelToPowerUp) return kNever;
  return botLevel == kMinBotLevelToPowerUp ? kNearlyFull : 0;
}

ServiceReply PlayService::HandlePlay(const ServiceRequest& request) {
  const ParsedJson json = ParseRequest(request.body);
  const auto snapshot = json.problem.empty() ? FromJson<PlaySnapshotData>(json.value) : std::nullopt;
  if (!snapshot || !FitsOnABoard(snapshot->player)) return {400, {}};
  const PlayAdvisor::Handicaps handicaps{.epsilon = GetNumber(request.query, "epsilon", 0.0f),
                                         .soulPenalty = GetNumber(request.query, "soul_penalty", 0),
                                         .dodgePercent = GetNumber(request.query, "dodge_prob", 100),
                                         .minDiceToPowerUp = GetMinDiceToPowerUp(snapshot->botLevel)};
  PlayActionResult result;
  result.actions = PlayAdvisor(*snapshot, handicaps, m_random).ChooseActions();
  return {200, WriteJson(result)};
}

/// Describes a deck, for example "Fire3,Frozen2,Wind1,Electric4,Soul2-Iron5-130". The last number is the
/// critical damage.
static std::string DescribeDeck(const AlgTotalResult& deck) {
  std::string note;
  for (const AlgResultTower& tower : deck.towers)
    note += Format("{0}{1}{2}", note.empty() ? "" : ",", tower.towerType, tower.classLevel);
  return note +
         Format("-{0}{1}-{2}", deck.kingTower.kingTowerType, deck.kingTower.classLevel, deck.criticalDamage);
}

/// Returns the trophies of a deck that is a match for a player with these trophies and this streak. After
/// wins in a row players meet better decks, and after defeats (a streak below 0) worse ones.
static int GetDeckTrophy(int trophy, int winStreak) {
  constexpr int kStreakFactor = 250, kMaxStreak = 10, kExperiencedTrophies = 1'000;
  const int streak = std::clamp(winStreak, -kMaxStreak, kMaxStreak);
  const int reached = std::clamp(trophy, 0, 1'000'000);
  // New players learn faster than their trophies rise.
  const int ahead = std::clamp((kExperiencedTrophies - reached) / 2, 0, reached);
  // A single result may be luck. A longer streak is less likely to be luck, so the streak is squared.
  return std::max(0, reached + ahead + streak * std::abs(streak) * kStreakFactor);
}

/// Differences between the trophies of the offered decks and the result of `GetDeckTrophy`.
static constexpr std::array kOfferedTrophyDifferences{-300, 0, 0, 200};

/// In duels, this replaces the positive difference if the player has just won and `GetDeckTrophy` has
/// returned less than 500. All offered bots then play like beginners, and the better deck makes up for that.
static constexpr int kStrongerDeckTrophyDifference = 1'500;
static bool GetsStrongerDeck(int trophyDifference, int deckTrophy, int winStreak) {
  return trophyDifference > 0 && deckTrophy < 500 && winStreak > 0;
}

/// Returns the `trophy` value that the reply contains for a deck. The client derives the bot's skill from it:
/// below 1,000, the bot plays like a beginner. Decks from 500 to 999 trophies therefore get 1,000.
static int GetOfferedTrophy(int deckTrophy) {
  constexpr int kMinRaisedTrophy = 500, kMinSkilledBotTrophy = 1'000;
  return deckTrophy >= kMinRaisedTrophy && deckTrophy < kMinSkilledBotTrophy ? kMinSkilledBotTrophy
                                                                             : deckTrophy;
}

ServiceReply PlayService::HandleBotDecks(const ServiceRequest& request) {
  if (m_botDecks.empty()) return {200, "[]"};
  const int streak = GetNumber(request.query, "win_streak", 0);
  // A co-op partner doesn't get a worse deck after defeats.
  const bool isCoopPartner = QueryValue(request.query, "game_mode") == "Coop";
  const int deckTrophy =
      GetDeckTrophy(GetNumber(request.query, "trophy", 0), isCoopPartner ? std::max(0, streak) : streak);
  AlgRandomHelper random(static_cast<std::int32_t>(m_random.Below(1u << 31)));
  std::vector<PelkBotDeckInfo::Deck> decks;
  for (const int trophyDifference : kOfferedTrophyDifferences) {
    const bool getsStrongerDeck = !isCoopPartner && GetsStrongerDeck(trophyDifference, deckTrophy, streak);
    const AlgTotalResult deck = AlgExtact::GetDeck(
        m_botDecks,
        std::max(0, deckTrophy + (getsStrongerDeck ? kStrongerDeckTrophyDifference : trophyDifference)),
        random);
    decks.push_back({ToHex(m_random.GetBytes(8)),
                     getsStrongerDeck ? deckTrophy : GetOfferedTrophy(deck.trophy),
                     1.0f / kOfferedTrophyDifferences.size(), DescribeDeck(deck)});
  }
  return {200, WriteJson(decks)};
}

/// Returns the bot's name and statistics. The client takes a deck from `HandleBotDecks`, and derives the
/// bot's skill from it.
BotDeckInfo PlayService::CreateBotProfile(const BotDeckInfo::RequestParam& opponent) {
  if (m_botNames.empty()) return {false, "the server has no bots", {}};
  const auto randomBelow = [this](std::uint32_t limit) { return static_cast<int>(m_random.Below(limit)); };
  BotDeckInfo::Data data{
      .trophy = std::max(0, opponent.trophy),
      .groupId = AlgGroupRule::GetGroup(opponent.trophy),
      .winCount = 1 + std::max(0, opponent.winCount) / 2 + randomBelow(20),
      .loseCount = 1 + std::max(0, opponent.loseCount) / 2 + randomBelow(20),
      .winStreak = std::max(0, randomBelow(6) - 3),
      .nickname = m_botNames[m_random.Below(static_cast<std::uint32_t>(m_botNames.size()))]};
  return {true, {}, std::move(data)};
}

}  // namespace Viza
