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
struct BattleOrders {
  std::vector<std::pair<int, RoomEntry>> values;  // to tell all: of a member, or (0) of the room
  bool begins = false;
  bool relievesMaster = false;
  bool sendsAllAway = false;
};

/// The battle that two play in a room, from the way there until its end.
///
/// The room tells it what happens, and does what it says in return. Players are believed what nobody else can
/// know: that they give up, and, if they lead the battle, its phases, hit points and kills. How it ended
/// follows from that. Times are milliseconds of the service's clock.
class RoomBattle {
 public:
  explicit RoomBattle(const RoomState& room) : m_room(room) {}
  RoomBattle(const RoomBattle&) = delete;

  // ---- What happens in the room
  void OnCameBack(const RoomSeat& member, std::int64_t now);
  /// He is about to go for good, or has lost his connection.
  void OnGoing(const RoomSeat& member, bool forGood, std::int64_t now);
  BattleOrders OnGone(std::int64_t now) const;
  void OnMasterSwitched() { m_mayPause = true; }
  /// The master makes, moves or ends monsters.
  void OnRoads(bool areEmpty, std::int64_t now) { m_watch.HearRoads(areEmpty, now); }
  /// Somebody has written properties of a member, or (null) of the room.
  BattleOrders OnWritten(const RoomSeat& writer, const RoomSeat* about, const RoomTable& change,
                         std::int64_t now);
  /// Once a second. For some of that time nobody could speak.
  BattleOrders Step(std::int64_t now, std::int64_t asleep);

  // ---- What members say
  /// What holds of a pause that one of them tells.
  RoomTable JudgePause(const RoomTable& told, std::int64_t now);
  /// One of them tells a result: for him it is over. None when it isn't, by what the room has seen.
  std::optional<RoomResult> End(const RoomSeat& teller, const RoomTable& told, std::int64_t now);
  /// Nobody has come back since then, and nobody can any more. Partners have lost by that, and keep what they
  /// had reached. A duel has no result.
  std::optional<RoomResult> EndOfPartners(std::int64_t emptySince, std::int64_t now);

  // ---- What follows for the room
  bool HasBegun() const { return m_begunAt != 0; }
  /// Once it has begun.
  void NoteTickets(const std::function<bool(const std::string& user)>& hasTicket);
  bool HasEnded() const { return m_hasEnded; }
  /// On the way into a battle, and in it, nobody new comes.
  bool TakesNewcomers() const { return m_leadsAwayAt == 0 && !HasBegun(); }
  /// Whoever leaves his partner for good is only away: his towers stay, and the game goes on with one.
  bool KeepsPlaceOf(const RoomSeat& member);
  /// All have left it for good.
  bool IsLeft() const;
  /// It goes on, and he hasn't left it for good.
  bool IsPlayedBy(std::string_view user) const;
  /// Partners can come back to their game, also when both are away.
  bool AwaitsPartners() const { return IsGameOfPartners() && !IsLeft(); }
  std::vector<std::string> Users() const;
  /// The pause for a time in which nobody was there; none where nothing had begun.
  std::optional<RoomTable> PauseSince(std::int64_t emptySince, std::int64_t now);
  /// Who has let the other wait for long on the way into the battle, or null.
  const RoomSeat* WhoDelays(std::int64_t now) const;

 private:
  struct Player {
    int actor;
    std::string user;
    std::int64_t playsSince, played = 0;
    bool hasHeldUp = false, hasLeft = false, hadTicket = false;
    int fallToldBy = 0;      // the last who has told that he has no hit points
    RoomTable properties{};  // as they were when he went
  };
  struct Verdict {
    const Player &winner, &loser;
    bool isSurrender = false, isDraw = false;
    bool isOverrun = false;  // nobody has held the gate
  };
  bool AreAllHere() const;
  bool IsGameOfPartners() const;  // that goes on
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
  /// `end`: when the last was there.
  RoomResult Record(const Verdict& verdict, const RoomTable& told, std::int64_t end, std::int64_t now);

  const RoomState& m_room;
  std::map<int, int> m_delays;     // how many seconds each was behind on the way here, by actor
  std::int64_t m_leadsAwayAt = 0;  // when the master went ahead into the battle
  std::int64_t m_begunAt = 0;      // when both stood in it
  std::vector<Player> m_players;
  BattleWatch m_watch;
  GameStateInfo m_phase;
  int m_phaseToldBy = 0;
  bool m_mayPause = false;  // the master has changed since the last pause
  bool m_hasEnded = false;
};

}  // namespace Viza
