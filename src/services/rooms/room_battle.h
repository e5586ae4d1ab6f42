#pragma once
#include <functional>
#include <optional>
#include <utility>

#include "services/rooms/master_monitor.h"
#include "services/rooms/room_result.h"
#include "services/rooms/room_state.h"

namespace Viza {

/// What a room is to do for its battle.
struct RoomUpdate {
  // Properties to write, each with the actor number of its member, or 0 for a property of the room.
  std::vector<std::pair<int, RoomEntry>> properties;
  bool replacesMaster = false;
};

/// The battle of two players in a room, after its BattlePreparation. The room reports its events to this
/// class and applies the returned updates. The result depends mainly on these events, and on the phases and
/// hit points that the master has reported. Times are in milliseconds of the server's clock.
class RoomBattle {
 public:
  explicit RoomBattle(const RoomState& room) : m_room(room) {}
  RoomBattle(const RoomBattle&) = delete;

  // ---- What happens in the room
  /// Call it when both players have loaded the battle.
  void Begin(std::int64_t nowMilliseconds);
  void OnMemberReturned(const RoomSeat& member, std::int64_t nowMilliseconds);
  /// Call it before a member becomes inactive, or, with `isFinal`, before they lose their place in the room.
  void OnMemberLeaving(const RoomSeat& member, bool isFinal, std::int64_t nowMilliseconds);
  void OnMasterSwitched() { m_canPause = true; }
  /// Call it when the master creates, moves or removes objects. `hasNoMonsters` means that there are no
  /// monsters, apart from one that is just being created.
  void OnObjectsChanged(bool hasNoMonsters, std::int64_t nowMilliseconds) {
    m_masterMonitor.OnMonstersChanged(hasNoMonsters, nowMilliseconds);
  }
  /// Call it when a member has changed properties. `owner` is the member who has these properties, or null
  /// for those of the room.
  void OnPropertiesChanged(const RoomSeat& writer, const RoomSeat* owner, const RoomTable& change,
                           std::int64_t nowMilliseconds);
  /// Call it once a second. `missedMilliseconds` is how long the room service couldn't receive messages
  /// meanwhile.
  RoomUpdate Step(std::int64_t nowMilliseconds, std::int64_t missedMilliseconds);

  // ---- Reported pauses, and the result

  /// Checks a pause that a member has reported. Returns the reported pause, or the room's current one if the
  /// report isn't accepted.
  RoomTable ValidatePause(const RoomTable& reported, std::int64_t nowMilliseconds) const;
  /// Call it after `ValidatePause`. Another pause can then only begin when the master has changed again.
  void OnPauseReported() { m_canPause = false; }
  /// Call it when a member reports a result. Returns the result as the room has seen it. Empty if the battle
  /// isn't over, or if its result was already returned.
  std::optional<RoomResult> TryEnd(const RoomSeat& reporter, const RoomTable& reported,
                                   std::int64_t nowMilliseconds);
  /// Ends a co-op game or dungeon that has been empty since `emptySince`, and returns its result. Both kings
  /// count as fallen, but the partners' progress still counts. Returns nothing if no such game is running.
  std::optional<RoomResult> TryEndAbandonedCoop(std::int64_t emptySince, std::int64_t nowMilliseconds);

  // ---- The state of the battle and its players
  bool HasBegun() const { return m_begunAt != 0; }
  /// Remembers the result of `hasTicket` for each player. Call it when the battle has begun.
  void RecordTickets(const std::function<bool(const std::string& user)>& hasTicket);
  bool HasEnded() const { return m_hasEnded; }
  /// Whether to keep the place of a player who leaves for good. If so, remembers that they have left. The
  /// place is kept in a running game with a human partner: the towers stay, and the partner plays on.
  bool TryReserveSeat(const RoomSeat& member);
  /// Whether all players have left the battle for good.
  bool IsAbandoned() const;
  /// Whether the battle is running with this user. Players who have left their partner for good don't count.
  bool IsPlayedBy(std::string_view user) const;
  /// Whether a player can still return to a running co-op game or dungeon.
  bool CanPartnersReturn() const { return IsRunningCoopGame() && !IsAbandoned(); }
  std::vector<std::string> GetUsers() const;
  /// Returns a pause for the time since `emptySince`, when the last player left. Empty if the battle hadn't
  /// begun, or if the start of the pause isn't known.
  std::optional<RoomTable> ExcludeEmptyTime(std::int64_t emptySince, std::int64_t nowMilliseconds);

 private:
  struct Player {
    int actor;
    std::string user;
    std::int64_t activeSince, playedMilliseconds = 0;
    bool hasStalledBattle = false, hasLeft = false, hadTicket = false;
    // Actor number of the member who last reported that this player has no hit points.
    int fallReportedBy = 0;
    RoomTable properties{};  // the player's properties when they left
  };
  struct Outcome {
    const Player &winner, &loser;
    bool isSurrender = false, isDraw = false;
    bool isAbandoned = false;  // all players have left, so both kings count as fallen
  };
  bool IsRunningCoopGame() const;  // a co-op game or dungeon that has begun and hasn't ended
  Player* FindPlayer(int actor);
  const RoomTable& PropertiesOf(const Player& player) const;
  bool HasKingFallen(const Player& player) const;
  bool HasGivenUp(const Player& player) const;
  std::optional<Outcome> FindDuelOutcome(const Player& reporter, const Player& other,
                                         const RoomTable& reported) const;
  std::optional<Outcome> FindCoopOutcome(const Player& reporter, const Player& other,
                                         const RoomTable& reported) const;
  RoomPlayer MakeRoomPlayer(const Player& player, std::int64_t nowMilliseconds) const;
  /// `endedAt` is when the battle ended for the players; `nowMilliseconds` may be later.
  RoomResult MakeResultAndEnd(const Outcome& outcome, const RoomTable& reported, std::int64_t endedAt,
                              std::int64_t nowMilliseconds);

  const RoomState& m_room;
  std::int64_t m_begunAt = 0;            // when the battle began, with both players in it; 0 before that
  std::int64_t m_emptyMilliseconds = 0;  // the total time without players since the battle began
  std::vector<Player> m_players;
  MasterMonitor m_masterMonitor;
  GameStateInfo m_phase;
  int m_phaseReportedBy = 0;
  bool m_canPause = false;  // the master has changed, so a pause may begin
  bool m_hasEnded = false;
};

}  // namespace Viza
