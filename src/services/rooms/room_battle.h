#pragma once
#include <functional>
#include <map>
#include <optional>
#include <utility>

#include "services/rooms/battle_watch.h"
#include "services/rooms/room_result.h"
#include "services/rooms/room_state.h"

namespace Viza {

/// What a room is to do for its battle.
struct RoomUpdate {
  // Properties to write, each with the actor number of its member, or 0 for a property of the room.
  std::vector<std::pair<int, RoomEntry>> values;
  bool begins = false;
  bool relievesMaster = false;
  bool sendsAllAway = false;
};

/// The battle of two players in a room, from its preparation to its end. The room reports its events to this
/// class and carries out the returned orders. The result depends mainly on these events, and on the phases
/// and hit points that the master has reported. Times are in milliseconds of the server's clock.
class RoomBattle {
 public:
  explicit RoomBattle(const RoomState& room) : m_room(room) {}
  RoomBattle(const RoomBattle&) = delete;

  // ---- What happens in the room
  void OnCameBack(const RoomSeat& member, std::int64_t now);
  /// Call it before a member becomes inactive, or, with `forGood`, before they lose their place in the room.
  void OnMemberLeaving(const RoomSeat& member, bool forGood, std::int64_t now);
  RoomUpdate CheckLoading(std::int64_t now) const;
  void OnMasterSwitched() { m_mayPause = true; }
  /// Call it when the master creates, moves or removes objects. `areEmpty` means that there are no monsters,
  /// apart from one that is just being created.
  void OnObjectsChanged(bool areEmpty, std::int64_t now) { m_watch.HearRoads(areEmpty, now); }
  /// Call it when a member has changed properties. `about` is the member who has these properties, or null
  /// for those of the room.
  RoomUpdate OnWritten(const RoomSeat& writer, const RoomSeat* about, const RoomTable& change,
                       std::int64_t now);
  /// Call it once a second. `asleep` is how long the room service couldn't receive messages meanwhile.
  RoomUpdate Step(std::int64_t now, std::int64_t asleep);

  // ---- Reported pauses, and the result

  /// Checks a pause that a member has reported. Returns the reported pause, or the room's current one if the
  /// report isn't accepted.
  RoomTable JudgePause(const RoomTable& told, std::int64_t now);
  /// Call it when a member reports a result. Returns the result as the room has seen it. Empty if the battle
  /// isn't over, or if its result was already returned.
  std::optional<RoomResult> End(const RoomSeat& teller, const RoomTable& told, std::int64_t now);
  /// Ends a co-op game or dungeon that has been empty since `emptySince`, and returns its result. Both kings
  /// count as fallen, but the partners' progress still counts. Returns nothing if no such game is running.
  std::optional<RoomResult> EndOfPartners(std::int64_t emptySince, std::int64_t now);

  // ---- The state of the battle and its players
  bool HasBegun() const { return m_begunAt != 0; }
  /// Remembers the result of `hasTicket` for each player. Call it when the battle has begun.
  void NoteTickets(const std::function<bool(const std::string& user)>& hasTicket);
  bool HasEnded() const { return m_hasEnded; }
  /// Whether new players may enter. They may until the master begins to load the battle.
  bool TakesNewcomers() const { return m_leadsAwayAt == 0 && !HasBegun(); }
  /// Whether to keep the place of a player who leaves for good. If so, remembers that they have left. The
  /// place is kept in a running game with a human partner: the towers stay, and the partner plays on.
  bool ReservePlaceOf(const RoomSeat& member);
  /// Whether all players have left the battle for good.
  bool IsLeft() const;
  /// Whether the battle is running with this user. Players who have left their partner for good don't count.
  bool IsPlayedBy(std::string_view user) const;
  /// Whether a player can still return to a running co-op game or dungeon.
  bool AwaitsPartners() const { return IsGameOfPartners() && !IsLeft(); }
  std::vector<std::string> Users() const;
  /// Returns a pause for the time since `emptySince`, when the last player left. Empty if the battle hadn't
  /// begun, or if the start of the pause isn't known.
  std::optional<RoomTable> PauseSince(std::int64_t emptySince, std::int64_t now);
  /// The player who has delayed the start of the battle more than the other. Null if that isn't clear yet, or
  /// once the battle has begun.
  const RoomSeat* WhoDelays(std::int64_t now) const;

 private:
  struct Player {
    int actor;
    std::string user;
    std::int64_t playsSince, played = 0;
    bool hasHeldUp = false, hasLeft = false, hadTicket = false;
    // Actor number of the member who last reported that this player has no hit points.
    int fallToldBy = 0;
    RoomTable properties{};  // the player's properties when they left
  };
  struct Verdict {
    const Player &winner, &loser;
    bool isSurrender = false, isDraw = false;
    bool isOverrun = false;  // all players have left, so both kings count as fallen
  };
  bool AreAllHere() const;
  bool IsGameOfPartners() const;  // a co-op game or dungeon that has begun and hasn't ended
  void Begin(std::int64_t now);
  void NoteDelay();
  Player* Find(int actor);
  const RoomTable& PropertiesOf(const Player& player) const;
  bool HasFallen(const Player& player) const;
  bool HasGivenUp(const Player& player) const;
  std::optional<Verdict> JudgeDuel(const Player& teller, const Player& other, const RoomTable& told) const;
  std::optional<Verdict> JudgePartners(const Player& teller, const Player& other,
                                       const RoomTable& told) const;
  RoomPlayer Describe(const Player& player, std::int64_t now) const;
  /// `end` is when the battle ended for the players; `now` may be later.
  RoomResult Record(const Verdict& verdict, const RoomTable& told, std::int64_t end, std::int64_t now);

  const RoomState& m_room;
  // Seconds for which each player has delayed the start of the battle, by actor number.
  std::map<int, int> m_delays;
  std::int64_t m_leadsAwayAt = 0;  // when the master began to load the battle; 0 before that
  std::int64_t m_begunAt = 0;      // when the battle began, with both players in it; 0 before that
  std::int64_t m_empty = 0;        // the total time without players since the battle began
  std::vector<Player> m_players;
  BattleWatch m_watch;
  GameStateInfo m_phase;
  int m_phaseToldBy = 0;
  bool m_mayPause = false;  // the master has changed, so a pause may begin
  bool m_hasEnded = false;
};

}  // namespace Viza
