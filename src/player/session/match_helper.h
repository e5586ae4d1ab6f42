#pragma once
#include <functional>
#include <memory>
#include <string>

#include "core/objects/persistent_singleton.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// The progress and result of joining another player's room.
class MatchAsyncOperation {
 public:
  enum class Status {
    Ongoing,
    Completed,
    JoinFailed,     // the room can't be joined, for example because of a wrong password
    PrepareFailed,  // the player's deck or name isn't valid for a game
    NetworkFailed,  // the connection was lost, or couldn't be established
    RoomFull,       // another player was faster
  };
  Status State = Status::Ongoing;
  bool isFriendAway = false;              // the friend is away, but may come back
  bool hasTooManyWrongPasswords = false;  // so the server didn't check this one

  bool IsRunning() const { return State == Status::Ongoing; }
};

/// Joins the room of a friend or of a game that was shared in the clan.
class MatchHelper : public PersistentSingleton<MatchHelper> {
 public:
  /// Joins the room whose password is `id`. If the friend is away, waits for up to a minute, and calls
  /// `whileFriendAway` in each frame. If another search begins meanwhile, the State stays Ongoing.
  std::shared_ptr<MatchAsyncOperation> JoinWithRoomId(GameMode gameMode, const std::string& dungeonId,
                                                      int dungeonLevel, const std::string& id,
                                                      int failRetryCount, const Referable* owner = nullptr,
                                                      std::function<void()> whileFriendAway = {});
  void Cancel();

  /// Whether the next search joins a game that was shared in the clan. The other player is informed of that.
  static inline PerWorld<bool> IsSharedGameJoiner = false;
  static void SetSharedGameJoiner() { IsSharedGameJoiner = true; }

 private:
  struct Join;
  Routine Run(std::shared_ptr<Join> join);
  RoutineHandle m_routine;
};

}  // namespace Viza
