#pragma once
#include <limits>
#include <memory>
#include <optional>
#include <string>

#include "engine/component.h"
#include "rules/battles/room_name.h"

namespace Viza {

class BotPersona;
class OnlineManager;

/// A client without a user or a screen. It signs in, enters a battle, plays it and leaves.
class BotClient : public Component {
 public:
  /// Starts a client in the current world. `secret` is used to sign in.
  static BotClient& Create(const std::string& secret);

  GameMode mode = GameMode::Battle;
  std::string region;           // if set, the bot looks for opponents only in this region
  std::string accountNickname;  // the nickname that its account should get; empty: the account keeps its own
  DungeonSelection dungeon;
  std::optional<int> trophy;  // replaces the account's trophies in this client, but not on the server
  /// The bot leaves the battle after this time.
  float maxBattleSeconds = std::numeric_limits<float>::infinity();
  std::shared_ptr<BotPersona> persona;  // null: it uses its account's deck and name
  std::string assignedRoom;  // the room to which the server has called it; empty: it looks for a match
  bool isRejoining = false;  // whether it returns to a battle in `assignedRoom`

  bool HasBegunBattle() const { return m_state >= State::Battle; }
  bool HasEnded() const { return m_state != State::Created && !m_runRoutine.IsRunning(); }
  bool HasLeftBattle() const { return m_state == State::Left; }

  void OnStarted() override;

 private:
  enum class State { Created, Connecting, Battle, Left };  // after a failure, the state stays the same
  Routine Run();
  Routine SignIn();
  Routine ProcessSetNickName();
  Routine EnterBattle();
  Routine PlayBattle();
  void AddBrain() const;

  Ref<OnlineManager> m_session;
  RoutineHandle m_runRoutine;
  double m_leaveAt = 0;  // the latest time at which the bot leaves the battle
  State m_state{};
};

}  // namespace Viza
