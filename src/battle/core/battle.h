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

/// One battle: its clock, its two sides and what flies between them. It knows no scene object, so a screen, a
/// simulation and a test run the same.
class Battle : public Referable {
 public:
  Battle(GameType type, GameMode mode, std::unique_ptr<GameStateMachine> machine);
  ~Battle() override;
  /// When both sides know their players: takes over the room's monsters and aids. Until then no time passes.
  void Start();

  /// This client ends the battle, for both: a king has fallen, a path was lost, the last wave is over, or
  /// somebody gives up. Without a winner it is the own side. Once only.
  void Finish(Viza::Player* winner = nullptr, bool isSurrender = false);
  /// What this client has told of the end, who has won, and whether somebody gave up.
  Event<const RoomTable&, Viza::Player&, bool> ResultWritten;
  Event<> Finished;  // the room has its result
  Event<> Left;      // there is nothing to come back to
  /// How it ended, by the room's own record; null until that is there. It outlasts the room, and so does what
  /// the sides have told.
  const RoomTable* Result() const { return m_end == End::Known ? &m_result : nullptr; }
  const std::string& GameId() const { return m_gameId; }  // the room's name, once there is a result

  void OnRoomPropChanged(const RoomTable& changed);
  void OnMasterSwitched();
  void OnEvent(int code, const RoomTable& content, const RoomMember* sender);

  /// The order of a step. What the rules tie to frames follows in the same call: the frame rate changes
  /// nothing.
  void OnFixedStep();

  bool IsMaster() const { return m_client.IsMaster(); }  // each monster asks in each step
  /// Whether two players defend one path.
  bool IsCoopLike() const { return GameModeHelper::IsCoopLike(gameMode); }
  int Ticks(float seconds) const { return static_cast<int>(seconds / fixedStep); }
  /// The side of a user; the opponent's when nobody is named so.
  Viza::Player& SideOf(std::string_view userId) { return userId == Player.UserId() ? Player : Opponent; }

  /// None for a user who does not play here.
  Viza::Player* FindSide(std::string_view userId);
  /// Only the master makes monsters and what bosses send. Objects of a former master still count.
  bool IsMastersWord(int sender) const;
  /// Milliseconds of the battle's clock since a time, which may have come from anybody.
  int Since(int time) const;

  /// A new network object, on all clients. None when its values made no sense.
  NetworkObject* Instantiate(std::string_view path, const RoomValues& values);
  void Destroy(NetworkObject& object);
  std::int64_t GenerateUniqueId();
  int GetUniqueInstallationKey();

  /// Tells whoever watches.
  void Show(const Cue& cue) {
    if (audience) audience->push_back(cue);
  }
  std::vector<Cue>* audience = nullptr;

  const GameType gameType;
  const GameMode gameMode;
  // Of a dungeon battle; set before the sides are
  DungeonOfRoom dungeon;
  std::shared_ptr<const DungeonWaveInfo> dungeonWaves;
  const float fixedStep = World::Current().GetClock().fixedStep;
  const int ticksASecond = Ticks(1);
  const std::unique_ptr<GameStateMachine> GSM;
  Viza::GamePools GamePools{*this};
  Viza::Player Player, Opponent;
  const std::array<Viza::Player*, 2> sides{&Player, &Opponent};
  Heartbeat heartbeat{*this};

 private:
  enum class End {
    Open,
    Told,   // by this client; the room may still refuse it
    Known,  // the room has its result
  };
  void OnFrame();
  RoomClient& m_client;
  std::vector<std::pair<int, RoomTable>> m_earlyEvents;  // heard before the start
  std::uint32_t localTotalGeneratedMonsterIndex = 0;
  int m_installationKey = -1;
  bool m_hasStarted = false;
  End m_end{};
  RoomTable m_result;
  std::string m_gameId;
};

}  // namespace Viza
