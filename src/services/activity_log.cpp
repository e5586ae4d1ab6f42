#include "services/activity_log.h"

#include <algorithm>
#include <utility>

#include "engine/clock.h"
#include "engine/format.h"
#include "engine/world.h"
#include "online/service_transport.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/battles/result_values.h"
#include "rules/bots/is_bot.h"
#include "services/accounts/account.h"
#include "services/accounts/account_service.h"
#include "services/summarizing_log.h"
#include "services/usage_limits.h"
#include "texts/modes.h"

namespace Viza {

/// Returns the name together with the id, because several players can have the same name. No player can have
/// a name that looks like the id of another one, as names have at most 20 characters.
static std::string DescribePlayer(const std::string& name, const std::string& id) {
  return Format("{0} (player id {1})", name, id);
}

/// Returns the name of a mode as in the game, or "friendly duel".
static std::string DescribeGame(const RoomName& game) {
  return game.IsFriendlyDuel() ? "friendly duel" : Texts::GetGameModeString(game.mode);
}

ActivityLog::ActivityLog(Database& database, LogSink sink, RateLimiter& lineLimiter)
    : m_database(database),
      m_sink(sink ? CreateSummarizingLog(std::move(sink)) : LogSink()),
      m_lineLimiter(lineLimiter) {}

/// Writes a line about players, and counts it for the address of one of them. Omits the line if there have
/// been too many for all their addresses.
void ActivityLog::WriteLine(const std::vector<std::string>& players, const std::string& line) {
  const bool isWithinLimit = std::ranges::any_of(players, [&](const std::string& player) {
    const auto known = m_onlinePlayers.find(player);
    // Players who send no requests share one budget, so that they can't avoid the limit.
    const std::string address = known == m_onlinePlayers.end() ? "unknown" : known->second.address;
    return !IsBot(player) && m_lineLimiter.TryUse({address, {}}, World::Current().GetClock().UnixSeconds());
  });
  // The summarizing log counts how often the second text is repeated.
  m_sink(
      LogLevel::Info,
      isWithinLimit ? line : "A line was omitted, because there were too many about players of one address");
}

std::string ActivityLog::ReadName(const std::string& player) const {
  const auto account = FindHumanAccount(m_database, player);
  const std::string name =
      account ? account->Read<PlayerData_Player>(PlayerDataKey::player).nickname : std::string();
  return name.empty() ? "A new player" : name;
}

std::string ActivityLog::Describe(const std::string& player) const {
  return IsBot(player) ? "a bot" : DescribePlayer(ReadName(player), player);
}

void ActivityLog::OnPlayerRequest(const std::string& player, const std::string& address,
                                  std::int64_t seconds) {
  if (!m_sink || IsBot(player)) return;
  const auto [known, isNew] = m_onlinePlayers.try_emplace(player);
  const std::string name = ReadName(player), previousName = std::exchange(known->second.name, name);
  known->second.address = address;
  known->second.lastSeen = seconds;
  if (isNew) {
    WriteLine({player}, DescribePlayer(name, player) + " joined from " + address);
  } else if (name != previousName) {
    WriteLine({player}, DescribePlayer(previousName, player) + " is now called " + name);
  }
}

void ActivityLog::LogDepartures(std::int64_t seconds) {
  // Some requests may get lost.
  constexpr std::int64_t kOfflineTimeoutSeconds = 4 * kPresenceIntervalSeconds + 10;
  if (std::exchange(m_lastCheckAt, seconds) == seconds) return;
  std::erase_if(m_onlinePlayers, [&](const auto& entry) {
    const bool hasLeft = seconds - entry.second.lastSeen > kOfflineTimeoutSeconds;
    if (hasLeft) WriteLine({entry.first}, DescribePlayer(entry.second.name, entry.first) + " left");
    return hasLeft;
  });
}

void ActivityLog::LogBan(const std::string& player, const std::string& reason, const std::string& until) {
  if (!m_sink) return;
  const std::string end = until == kPermanentBan ? "permanently" : "until " + until + " (UTC)";
  m_sink(LogLevel::Info,
         Describe(player) + (until.empty() ? " is no longer banned" : " was banned " + end + ": " + reason));
}

void ActivityLog::LogBattleStart(const RoomName& game, const std::vector<std::string>& players) {
  if (!m_sink || players.size() != 2) return;
  const bool isBotFirst = IsBot(players[0]);
  WriteLine(players, Format("{0} plays {1} {2}, {3}", Describe(players[isBotFirst ? 1 : 0]),
                            GameModeHelper::IsCoopLike(game.mode) ? "with" : "against",
                            Describe(players[isBotFirst ? 0 : 1]), DescribeGame(game)));
}

void ActivityLog::LogBattleResult(const RoomResult& result) {
  if (!m_sink) return;
  const bool isBotWinner = IsBot(result.winner.user);
  const std::vector<std::string> players{isBotWinner ? result.loser.user : result.winner.user,
                                         isBotWinner ? result.winner.user : result.loser.user};
  const std::string first = Describe(players[0]), second = Describe(players[1]);
  if (GameModeHelper::IsCoopLike(result.game.mode)) {
    WriteLine(players, Format("{0} and {1} reached wave {2}", first, second,
                              ResultValues::Wave.GetFrom(result.values)));
  } else if (ResultValues::DrawFlag.GetFrom(result.values)) {
    WriteLine(players, Format("{0} and {1} played a draw", first, second));
  } else {
    WriteLine(players, Format("{0} {1} against {2}", first, isBotWinner ? "lost" : "won", second));
  }
}

}  // namespace Viza
