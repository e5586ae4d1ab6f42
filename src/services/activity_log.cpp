#include "services/activity_log.h"

#include <utility>

#include "engine/format.h"
#include "online/service_transport.h"
#include "records/player_keys.h"
#include "records/player_records.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/battles/result_values.h"
#include "rules/bots/is_bot.h"
#include "services/accounts/account.h"
#include "services/summarizing_log.h"
#include "texts/modes.h"

namespace Viza {

static constexpr char kUnnamedPlayer[] = "A new player";

ActivityLog::ActivityLog(Database& database, LogSink sink)
    : m_database(database), m_sink(sink ? CreateSummarizingLog(std::move(sink)) : LogSink()) {}

void ActivityLog::WriteLine(const std::string& line) const { m_sink(LogLevel::Info, line); }

std::string ActivityLog::ReadName(const std::string& player) const {
  const auto account = FindHumanAccount(m_database, player);
  const std::string name =
      account ? account->Read<PlayerData_Player>(PlayerDataKey::player).nickname : std::string();
  return name.empty() ? kUnnamedPlayer : name;
}

/// Returns the player's name. If it has changed since the last report, reports that first, so that the
/// operator knows to whom the id belongs.
std::string ActivityLog::ReadNameAndLogChange(const std::string& player) {
  if (IsBot(player)) return "a bot";
  std::string name = ReadName(player);
  if (const auto known = m_onlinePlayers.find(player);
      known != m_onlinePlayers.end() && known->second.name != name)
    WriteLine(Format("{0} is now called {1} (player id {2})", std::exchange(known->second.name, name), name,
                     player));
  return name;
}

void ActivityLog::OnPlayerRequest(const std::string& player, std::int64_t seconds) {
  if (!m_sink || IsBot(player)) return;
  const auto [known, isNew] = m_onlinePlayers.try_emplace(player);
  known->second.lastSeen = seconds;
  if (isNew) {
    known->second.name = ReadName(player);
    WriteLine(Format("{0} joined (player id {1})", known->second.name, player));
  } else if (known->second.name == kUnnamedPlayer) {
    ReadNameAndLogChange(player);  // reports the name as soon as the player has chosen it
  }
}

void ActivityLog::LogDepartures(std::int64_t seconds) {
  // Some requests may get lost.
  constexpr std::int64_t kOfflineTimeoutSeconds = 4 * kPresenceIntervalSeconds + 10;
  if (std::exchange(m_lastCheckAt, seconds) == seconds) return;
  std::erase_if(m_onlinePlayers, [&](const auto& entry) {
    const bool hasLeft = seconds - entry.second.lastSeen > kOfflineTimeoutSeconds;
    if (hasLeft) WriteLine(Format("{0} left (player id {1})", entry.second.name, entry.first));
    return hasLeft;
  });
}

void ActivityLog::LogBattleStart(const RoomName& game, const std::vector<std::string>& players) {
  if (!m_sink || players.size() != 2) return;
  const bool isBotFirst = IsBot(players[0]);
  const std::string first = ReadNameAndLogChange(players[isBotFirst ? 1 : 0]),
                    second = ReadNameAndLogChange(players[isBotFirst ? 0 : 1]);
  const bool isCoop = GameModeHelper::IsCoopLike(game.mode);
  WriteLine(Format("{0} plays {1} {2} ({3})", first, isCoop ? "with" : "against", second,
                   Texts::GetGameModeString(game.mode)));
}

void ActivityLog::LogBattleResult(const RoomResult& result) {
  if (!m_sink) return;
  const std::string winner = ReadNameAndLogChange(result.winner.user),
                    loser = ReadNameAndLogChange(result.loser.user);
  if (GameModeHelper::IsCoopLike(result.game.mode)) {
    WriteLine(
        Format("{0} and {1} reached wave {2}", winner, loser, ResultValues::Wave.GetFrom(result.values)));
  } else if (ResultValues::DrawFlag.GetFrom(result.values)) {
    WriteLine(Format("{0} and {1} played a draw", winner, loser));
  } else {
    WriteLine(Format("{0} won against {1}", winner, loser));
  }
}

}  // namespace Viza
