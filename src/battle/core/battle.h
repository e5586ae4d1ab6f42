#pragma once
#include "battle/core/cue.h"
#include "battle/core/game_pools.h"
#include "battle/core/game_state_machine.h"
#include "battle/core/heartbeat.h"
#include "battle/core/player.h"
#include "online/rooms/room_client.h"
#include "rules/battles/game_mode_helper.h"

namespace Viza {

struct DungeonWaveInfo;

/// A battle with its phases and both sides. It doesn't depend on the scene, so simulations and tests run the
/// same code.
class Battle : public Referable {
 public:
  Battle(GameType type, GameMode mode, std::unique_ptr<GameStateMachine> machine);
  ~Battle() override;
  /// Call this after Player::Init of both sides. Creates the objects that the room already has, such as
  /// monsters. OnFixedStep has no effect before this call.
  void Start();
  bool HasStarted() const { return m_hasStarted; }
  /// When Start was called, on the battle's clock. A client that has rejoined started later than the other.
  int StartedAt() const { return m_startedAt; }

  /// Ends the battle for both clients. `winner` defaults to the local side. If the battle has already ended,
  /// this only logs an error.
  void Finish(Viza::Player* winner = nullptr, bool isSurrender = false);
  /// Raised when this client ends the battle. The arguments are the result that it sends, the winner, and
  /// whether the battle ended by surrender.
  Event<const RoomTable&, Viza::Player&, bool> ResultSent;
  Event<> Finished;  // raised when the room has confirmed a result
  Event<> Aborted;   // raised when the battle can't begin or continue and has no result
  /// Whether this client has sent a result that the room hasn't refused, or has received one.
  bool HasResultBeenSent() const { return m_resultState != ResultState::NotSent; }
  /// The result as confirmed by the room, or null. It remains available after the client has left the room.
  const RoomTable* Result() const { return m_resultState == ResultState::Confirmed ? &m_result : nullptr; }
  const std::string& GameId() const { return m_gameId; }  // the room's name; empty until there is a result

  void OnRoomPropChanged(const RoomTable& changed);
  void OnMasterSwitched();
  void OnEvent(int code, const RoomTable& content, const RoomMember* sender);

  /// Runs one fixed step. This includes the OnFrame functions of dice, monsters and installations, so the
  /// frame rate doesn't affect the battle.
  void OnFixedStep();

  // Must be fast, because it is called for each monster in each step
  bool IsMaster() const { return m_client.IsMaster(); }
  /// Whether the two players are partners, as in co-op and dungeons.
  bool IsCoopLike() const { return GameModeHelper::IsCoopLike(gameMode); }
  int SecondsToTicks(float seconds) const { return static_cast<int>(seconds / secondsPerTick); }
  /// Returns the side of a user, or the opponent's side if the user is unknown.
  Viza::Player& FindSideOrOpponent(std::string_view userId) {
    return userId == Player.UserId() ? Player : Opponent;
  }

  /// Null if the user isn't in this battle.
  Viza::Player* FindSide(std::string_view userId);
  /// Whether to accept an object of a kind that only the master may create, such as a monster. `sender` is
  /// the actor number of the member who created it. True for the master and this client, and for members who
  /// are away or have left: they may have been master when they created it.
  bool MayHaveBeenMaster(int sender) const;
  /// Milliseconds on the battle's clock since `time`. Limited to a safe range, because `time` may come from
  /// another client and have any value.
  int MillisecondsSince(int time) const;

  /// Creates a network object on all clients. Returns null if that isn't possible.
  NetworkObject* Instantiate(std::string_view path, const RoomValues& values);
  void Destroy(NetworkObject& object);
  std::int64_t GenerateUniqueId();
  /// Returns a new key in each call. Saves some of the keys in the room's properties.
  int GetUniqueInstallationKey();

  /// Passes the cue on to the view, if the battle is displayed.
  void Show(const Cue& cue) {
    if (cueQueue) cueQueue->push_back(cue);
  }
  std::vector<Cue>* cueQueue = nullptr;

  const GameType gameType;
  const GameMode gameMode;
  // For dungeons. Must be set before Player::Init
  DungeonSelection dungeon;
  std::shared_ptr<const DungeonWaveInfo> dungeonWaves;
  const float secondsPerTick = World::Current().GetClock().fixedStep;
  const int ticksPerSecond = SecondsToTicks(1);
  const std::unique_ptr<GameStateMachine> GSM;
  Viza::GamePools GamePools{*this};
  Viza::Player Player, Opponent;
  const std::array<Viza::Player*, 2> sides{&Player, &Opponent};
  Heartbeat heartbeat{*this};

 private:
  enum class ResultState {
    NotSent,
    Sent,       // this client has sent a result, but the room hasn't confirmed it
    Confirmed,  // the room has confirmed a result
  };
  void OnFrame();
  RoomClient& m_client;
  std::vector<std::pair<int, RoomTable>> m_earlyEvents;  // received before Start
  std::uint32_t localTotalGeneratedMonsterIndex = 0;
  int m_lastInstallationKey = -1;
  bool m_hasStarted = false;
  int m_startedAt = 0;
  ResultState m_resultState{};
  RoomTable m_result;
  std::string m_gameId;
};

}  // namespace Viza
