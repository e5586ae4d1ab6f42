#include "services/rooms/room_battle.h"

#include <cstdlib>

#include "engine/json.h"
#include "rules/battles/battle_record.h"
#include "rules/battles/game_mode_helper.h"
#include "rules/battles/game_state_validation.h"
#include "rules/battles/result_values.h"
#include "rules/battles/string_cache.h"
#include "rules/bots/is_bot.h"
#include "rules/constants/online.h"

namespace Viza {

using namespace StringCache;

void RoomBattle::Begin(std::int64_t nowMilliseconds) {
  m_begunAt = nowMilliseconds;
  m_canPause = false;
  m_masterMonitor = MasterMonitor(!GameModeHelper::IsCoopLike(m_room.game.mode));
  m_masterMonitor.SetMaster(m_room.master, nowMilliseconds);
  for (const auto& member : m_room.members)
    m_players.push_back({member->actor, member->user, nowMilliseconds});
}

void RoomBattle::RecordTickets(const std::function<bool(const std::string&)>& hasTicket) {
  for (Player& player : m_players) player.hadTicket = hasTicket(player.user);
}

// ---- In the battle

void RoomBattle::OnPropertiesChanged(const RoomSeat& writer, const RoomSeat* owner, const RoomTable& change,
                                     std::int64_t nowMilliseconds) {
  if (owner && change.Get<int>(HP, 1) <= 0) {
    if (Player* player = FindPlayer(owner->actor)) player->fallReportedBy = writer.actor;
    m_masterMonitor.OnKingFallen(nowMilliseconds);
  }
  if (!owner && change.Find(GameStateKey)) {
    m_masterMonitor.SetMaster(m_room.master, nowMilliseconds);
    const auto phase = ReadJson<GameStateInfo>(change.Get<std::string>(GameStateKey));
    if (phase && IsValidGameState(*phase, m_room.ClockAt(nowMilliseconds))) {
      m_masterMonitor.OnPhaseReported(*phase, m_room.ClockAt(nowMilliseconds), nowMilliseconds);
      // Keeps the player who reported the end first, because the next master reports it again.
      if (m_phase.gameState != GameState::Ending) m_phaseReportedBy = writer.actor;
      m_phase = *phase;
    }
  }
}

/// Replaces the master if the battle stands still or a fight takes too long. The master also counts as having
/// given up if the battle stands still in a phase for which they alone are responsible. A long fight doesn't
/// count as giving up, because it may be genuine.
RoomUpdate RoomBattle::Step(std::int64_t nowMilliseconds, std::int64_t missedMilliseconds) {
  if (!HasBegun()) return {};
  m_masterMonitor.ExtendDeadlines(missedMilliseconds);
  if (m_hasEnded || !m_room.AreBothActive()) return {};
  m_masterMonitor.SetMaster(m_room.master, nowMilliseconds);
  const bool isStalled = m_masterMonitor.IsStalled(nowMilliseconds);
  if (!isStalled && !m_masterMonitor.IsFightTooSlow(nowMilliseconds)) return {};
  RoomUpdate update{.replacesMaster = true};
  if (!isStalled || !m_masterMonitor.IsMasterResponsibleForPhase()) return update;
  if (Player* master = FindPlayer(m_room.master)) master->hasStalledBattle = true;
  update.properties.push_back({m_room.master, {StalledBattleKey, 1}});
  return update;
}

/// A pause can only begin after the master has changed. When it ends, its reported length must not exceed the
/// time since it began.
RoomTable RoomBattle::ValidatePause(const RoomTable& reported, std::int64_t nowMilliseconds) const {
  constexpr std::int64_t kTolerance = 1'000, kMaxMessageDelay = 5'000;
  const auto last = m_room.properties.Get<RoomTable>(PauseKey);
  if (!HasBegun()) return last;
  const auto since = [&](const RoomTable& pause) {
    return std::int64_t{m_room.ClockAt(nowMilliseconds)} - pause.Get<int>("psst");
  };
  const std::int64_t longer = std::int64_t{reported.Get<int>("pt")} - last.Get<int>("pt");
  const bool wasPaused = last.Get<bool>("value");
  const bool mayBeginPause = m_canPause && reported.Get<int>("rs") == Constants::pauseResonMasterSwitch;
  const bool togglesPause = reported.Get<bool>("value") != wasPaused && longer >= -kTolerance;
  const bool isPlausible =
      wasPaused ? longer <= since(last) + kTolerance
                : mayBeginPause && longer <= kTolerance && std::abs(since(reported)) <= kMaxMessageDelay;
  if (!togglesPause || !isPlausible) return last;
  RoomTable current = reported;
  current.Set("psst", std::min(reported.Get<int>("psst"),
                               m_room.ClockAt(nowMilliseconds)));  // limits the start to now
  return current;
}

/// Returns a pause that covers the time without players. Also excludes this time from the measured length of
/// the battle.
std::optional<RoomTable> RoomBattle::ExcludeEmptyTime(std::int64_t emptySince, std::int64_t nowMilliseconds) {
  m_masterMonitor.ExtendDeadlines(nowMilliseconds - emptySince);
  m_emptyMilliseconds += nowMilliseconds - emptySince;
  const int clock = m_room.ClockAt(nowMilliseconds);
  const auto pause = m_room.properties.Get<RoomTable>(PauseKey);
  int last = pause.Get<int>("psst");
  if (!pause.Get<bool>("value")) {
    last = 0;
    for (const auto& member : m_room.members)
      last = std::max(last, member->properties.Get<RoomTable>(Ping).Get<int>("stt"));
  }
  if (!HasBegun() || last <= 0 || last > clock) return {};
  const int total = std::clamp(pause.Get<int>("pt"), 0, last) + clock - last;
  return RoomTable{{"value", false}, {"rs", Constants::pauseReasonOther}, {"psst", last}, {"pt", total}};
}

// ---- The players

RoomBattle::Player* RoomBattle::FindPlayer(int actor) {
  const auto found = std::ranges::find(m_players, actor, &Player::actor);
  return found == m_players.end() ? nullptr : &*found;
}

void RoomBattle::OnMemberReturned(const RoomSeat& member, std::int64_t nowMilliseconds) {
  Player* player = FindPlayer(member.actor);
  if (!player) return;
  player->activeSince = nowMilliseconds;
  player->hasLeft = false;
}

void RoomBattle::OnMemberLeaving(const RoomSeat& member, bool isFinal, std::int64_t nowMilliseconds) {
  Player* player = FindPlayer(member.actor);
  if (!player) return;
  if (isFinal) player->properties = member.properties;
  if (member.IsActive()) player->playedMilliseconds += nowMilliseconds - player->activeSince;
}

bool RoomBattle::IsRunningCoopGame() const {
  return HasBegun() && !m_hasEnded && GameModeHelper::IsCoopLike(m_room.game.mode);
}

bool RoomBattle::TryReserveSeat(const RoomSeat& member) {
  const auto isHumanPartner = [&](const auto& other) {
    return other.get() != &member && !IsBot(other->user);
  };
  const bool keepsSeat = IsRunningCoopGame() && std::ranges::any_of(m_room.members, isHumanPartner);
  if (Player* player = keepsSeat ? FindPlayer(member.actor) : nullptr) player->hasLeft = true;
  return keepsSeat;
}

bool RoomBattle::IsPlayedBy(std::string_view user) const {
  return HasBegun() && !m_hasEnded && std::ranges::any_of(m_players, [user](const Player& player) {
           return player.user == user && !player.hasLeft;
         });
}
bool RoomBattle::IsAbandoned() const {
  return std::ranges::all_of(
      m_players, [this](const Player& player) { return player.hasLeft || !m_room.FindActor(player.actor); });
}

std::vector<std::string> RoomBattle::GetUsers() const {
  std::vector<std::string> users;
  for (const Player& player : m_players) users.push_back(player.user);
  return users;
}

// ---- The end

const RoomTable& RoomBattle::PropertiesOf(const Player& player) const {
  const RoomSeat* member = m_room.FindActor(player.actor);
  return member ? member->properties : player.properties;
}

bool RoomBattle::HasKingFallen(const Player& player) const {
  return PropertiesOf(player).Get<int>(HP, HP.startValue) <= 0;
}

/// Whether the player counts as having given up: they have lost their place in the room, have let the battle
/// stand still as master, or have reported its end.
bool RoomBattle::HasGivenUp(const Player& player) const {
  const bool hasReportedEnd = m_phase.gameState == GameState::Ending && m_phaseReportedBy == player.actor;
  return !m_room.FindActor(player.actor) || player.hasStalledBattle || hasReportedEnd;
}

/// Returns how a duel has ended, or nothing if it continues. It ends when a king has fallen or a player gives
/// up. If both kings have fallen, it is a draw, unless `other` is disconnected: then `other` loses.
std::optional<RoomBattle::Outcome> RoomBattle::FindDuelOutcome(const Player& reporter, const Player& other,
                                                               const RoomTable& reported) const {
  if (HasKingFallen(other))
    return Outcome{reporter, other, false, HasKingFallen(reporter) && m_room.IsActive(other.actor)};
  if (HasKingFallen(reporter)) return Outcome{other, reporter};
  if (ResultValues::User.Of(ResultSide::Loser).GetFrom(reported) == reporter.user)
    return Outcome{other, reporter, true};
  if (HasGivenUp(other)) return Outcome{reporter, other, true};
  return {};
}

/// Returns how a co-op game or dungeon has ended, or nothing if it continues. The master can always end it,
/// because only the master knows when a monster has come through or the last wave is over. The other player
/// can end it if the master has given up. They can also surrender: at any time if the partner is a bot, and
/// otherwise from the wave at which the game offers that.
std::optional<RoomBattle::Outcome> RoomBattle::FindCoopOutcome(const Player& reporter, const Player& other,
                                                               const RoomTable& reported) const {
  const int minSurrenderWave = m_room.game.mode == GameMode::Dungeon ? Constants::dungeonSurrenderMinWave
                                                                     : Constants::coopSurrenderMinWave;
  const bool isSurrender = ResultValues::SurrenderFlag.GetFrom(reported);
  const bool mayEnd = m_room.master == reporter.actor || HasGivenUp(other) ||
                      (isSurrender && (IsBot(other.user) || m_phase.waveRound >= minSurrenderWave));
  if (!mayEnd) return {};
  return Outcome{reporter, other, isSurrender};
}

RoomPlayer RoomBattle::MakeRoomPlayer(const Player& player, std::int64_t nowMilliseconds) const {
  const bool isActive = m_room.IsActive(player.actor);
  return {player.user, isActive, player.hasStalledBattle, player.hadTicket,
          player.playedMilliseconds + (isActive ? nowMilliseconds - player.activeSince : 0)};
}

std::optional<RoomResult> RoomBattle::TryEnd(const RoomSeat& reporter, const RoomTable& reported,
                                             std::int64_t nowMilliseconds) {
  const Player* own = FindPlayer(reporter.actor);
  if (!own || m_hasEnded) return {};
  const Player& other = own == &m_players.front() ? m_players.back() : m_players.front();
  const auto outcome = GameModeHelper::IsCoopLike(m_room.game.mode) ? FindCoopOutcome(*own, other, reported)
                                                                    : FindDuelOutcome(*own, other, reported);
  if (!outcome) return {};
  return MakeResultAndEnd(*outcome, reported, nowMilliseconds, nowMilliseconds);
}

std::optional<RoomResult> RoomBattle::TryEndAbandonedCoop(std::int64_t emptySince,
                                                          std::int64_t nowMilliseconds) {
  if (!IsRunningCoopGame()) return {};
  return MakeResultAndEnd({.winner = m_players.front(), .loser = m_players.back(), .isAbandoned = true}, {},
                          emptySince, nowMilliseconds);
}

RoomResult RoomBattle::MakeResultAndEnd(const Outcome& outcome, const RoomTable& reported,
                                        std::int64_t endedAt, std::int64_t nowMilliseconds) {
  m_hasEnded = true;
  const auto& [winner, loser, isSurrender, isDraw, isAbandoned] = outcome;
  const auto side = [&](const Player& player) {
    const bool isReportedWinner = ResultValues::User.Of(ResultSide::Winner).GetFrom(reported) == player.user;
    const ResultSide part = isReportedWinner ? ResultSide::Winner : ResultSide::Loser;
    RecordedSide recorded{.user = player.user,
                          .roomProperties = PropertiesOf(player),
                          .isInactive = m_room.FindActor(player.actor) && !m_room.IsActive(player.actor),
                          // Taken from the report: only clients measure it.
                          .maxDPS = ResultValues::MaxDPS.Of(part).GetFrom(reported)};
    if (isAbandoned) recorded.roomProperties.Set(HP, 0);
    return recorded;
  };
  const std::int64_t paused = m_room.properties.Get<RoomTable>(PauseKey).Get<int>("pt");
  return RoomResult{
      .room = m_room.name,
      .game = m_room.game,
      .winner = MakeRoomPlayer(winner, nowMilliseconds),
      .loser = MakeRoomPlayer(loser, nowMilliseconds),
      .isAdmittedByLoser = isSurrender || loser.fallReportedBy == loser.actor,
      .roomMilliseconds = nowMilliseconds - m_room.createdAtMilliseconds,
      .battleMilliseconds = endedAt - m_begunAt - m_emptyMilliseconds,
      .values = MakeResult({.mode = m_room.game.mode,
                            .isSurrender = isSurrender,
                            .isDraw = isDraw,
                            .wave = m_phase.waveRound,
                            .durationSeconds = static_cast<int>(
                                std::max<std::int64_t>(0, endedAt - m_begunAt - paused) / 1'000),
                            .winner = side(winner),
                            .loser = side(loser)})};
}

}  // namespace Viza
