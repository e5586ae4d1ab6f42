#pragma once
#include <functional>
#include <memory>
#include <string>

#include "core/objects/persistent_singleton.h"
#include "rules/battles/battle_types.h"

namespace Viza {

/// Joining another player's room, for a routine to await.
class MatchAsyncOperation {
 public:
  enum class Status {
    Ongoing,
    Completed,
    JoinFailed,     // the match gave up
    PrepareFailed,  // the deck or the name allows no game
    NetworkFailed,  // the connection was lost
    Taken,          // somebody was faster
  };
  Status State = Status::Ongoing;
  bool isFriendAway = false;  // from his room, and may come back

  bool StillGoing() const { return State == Status::Ongoing; }
};

/// Joins the room of a friend or of a game that was shared in the clan.
class MatchHelper : public PersistentSingleton<MatchHelper> {
 public:
  /// The next search ends it without a word: its State stays Ongoing. For a friend who is away it waits for a
  /// minute, and says so.
  std::shared_ptr<MatchAsyncOperation> JoinWithRoomId(GameMode gameMode, const std::string& dungeonId,
                                                      int dungeonLevel, const std::string& id,
                                                      int failRetryCount, const Referable* owner = nullptr,
                                                      std::function<void()> onFriendAway = {});
  /// The player steps back from it, or from his own room.
  void Cancel();

  /// The next search joins a game that was shared in the clan, and tells the opponent so.
  static inline PerWorld<bool> IsSharedGameJoiner = false;
  static void SetSharedGameJoiner() { IsSharedGameJoiner = true; }

 private:
  struct Join;
  Routine Run(std::shared_ptr<Join> join);
  RoutineHandle m_routine;
};

}  // namespace Viza
