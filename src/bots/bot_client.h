#pragma once
#include <limits>
#include <memory>
#include <optional>
#include <string>

#include "engine/component.h"
#include "rules/battles/room_name.h"

namespace Viza {

class BotOutfit;
class OnlineManager;

/// A player without a person and without a screen: signs in, finds a match, plays it and leaves.
///
/// It has the same session as everybody. A person's program and a bot differ in what opens the account.
class BotClient : public Component {
 public:
  /// In the current world. The secret opens the account.
  static BotClient& Begin(const std::string& secret);

  GameMode mode = GameMode::Battle;
  std::string region;       // where it looks for opponents; empty: the nearest
  std::string accountName;  // as which its account is to stand in rankings; empty: as it is
  DungeonOfRoom dungeon;
  std::optional<int> trophy;  // as which it looks for opponents; none: its account's
  float battleSeconds = std::numeric_limits<float>::infinity();  // or until the opponent goes
  std::shared_ptr<BotOutfit> outfit;                             // without one, its account's deck and name
  std::string comeBack;  // the room in which it has a place already; empty: any match

  bool HasBegunBattle() const { return m_state >= State::Battle; }
  bool HasEnded() const { return m_state != State::Born && !m_playing.IsRunning(); }
  bool HasSucceeded() const { return m_state == State::Left; }

  void OnStarted() override;

 private:
  enum class State { Born, OnTheWay, Battle, Left };  // it stays where it fails
  Routine Play();
  Routine SignIn();
  Routine ProcessSetNickName();
  Routine EnterBattle();
  Routine Battle();
  void AddBrain() const;

  Ref<OnlineManager> m_session;
  RoutineHandle m_playing;
  double m_end = 0;  // of the battle
  State m_state{};
};

}  // namespace Viza
