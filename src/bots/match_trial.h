#pragma once
#include <functional>
#include <limits>
#include <string>

#include "online/rooms/room_client.h"
#include "online/rooms/room_name_records.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// Signs in, finds a match, and writes as much as a battle does.
///
/// It stands in for the online session and the battle until they exist. A person's program and a bot run the
/// same; only what opens the account differs.
class MatchTrial : public RoomCallbacks {
 public:
  /// In the current world, which shows nothing. The secret opens the account.
  static MatchTrial& Begin(std::string secret);

  GameMode mode = GameMode::Battle;
  int trophy = 0;
  float battleSeconds = std::numeric_limits<float>::infinity();  // or until the opponent goes
  std::string comeBack;  // the room in which it has a place already; empty: any match

  bool HasBegunBattle() const { return m_hasBegunBattle; }
  bool HasEnded() const { return m_begun && !m_playing.IsRunning(); }
  bool HasSucceeded() const { return m_succeeded; }

  void OnStarted() override;

 private:
  /// A call that ends in exactly one of two callbacks.
  using Step = std::function<void(std::function<void()> onSuccess, std::function<void()> onError)>;
  Routine Do(Step step);
  Routine Play();
  Routine SignIn();
  Routine AskForRoom(bool onlyCheck);
  Routine EnterRoom();
  Routine WaitForOpponent();
  Routine ShakeHands();
  Routine Battle();
  const RoomMember* Opponent() const;

  std::string m_secret;
  RoomNameInfo m_place;
  RoutineHandle m_playing;
  bool m_begun = false, m_hasBegunBattle = false, m_succeeded = false;
};

}  // namespace Viza
