/*
 * Joins a friend's room in a routine and reports through a MatchAsyncOperation that the caller can
 * poll. JoinWithRoomId packs its arguments into a shared Join and starts Run, which passes the
 * search to the OnlineManager, waits frame by frame and finally sets the State. The caller and the
 * routine share the operation, so either may let go of it first.
 */
#include "player/session/match_helper.h"

#include "engine/event.h"
#include "engine/outcome.h"
#include "player/session/match_search.h"
#include "player/session/online_manager.h"

namespace Viza {

// Keeps the arguments alive for Run, which continues after JoinWithRoomId has returned.
struct MatchHelper::Join {
  std::shared_ptr<MatchAsyncOperation> operation;
  Match match;
  FriendRoom room;
  Callback<> whileFriendAway;
};

std::shared_ptr<MatchAsyncOperation> MatchHelper::JoinWithRoomId(GameMode gameMode,
                                                                 const std::string& dungeonId,
                                                                 int dungeonLevel, const std::string& id,
                                                                 int failRetryCount, const Referable* owner,
                                                                 std::function<void()> whileFriendAway) {
  const auto join = std::make_shared<Join>();
  join->operation = std::make_shared<MatchAsyncOperation>();
  join->match = {gameMode, dungeonId, dungeonLevel, this, {}};
  join->room = {.id = id, .failRetryCount = failRetryCount};
  join->whileFriendAway.Set(owner, std::move(whileFriendAway));
  StartRoutine(Run(join), m_routine);
  return join->operation;
}

void MatchHelper::Cancel() {
  // Stops Run before the search is cancelled, so Run doesn't report the cancellation as a failed
  // join. An operation that was still running stays Ongoing.
  m_routine.Stop();
  OnlineManager::instance->CancelMatch();
}

Routine MatchHelper::Run(std::shared_ptr<Join> join) {
  using Status = MatchAsyncOperation::Status;
  MatchAsyncOperation& operation = *join->operation;
  OnlineManager& session = **OnlineManager::instance;
  const Outcome outcome;
  // Both callbacks must be in place before FriendMatch receives the match and the room.
  join->match.afterFail = outcome.FailureCallback();
  join->room.afterSuccess = outcome.SuccessCallback();
  if (!session.FriendMatch(join->match, join->room)) {
    operation.State = Status::PrepareFailed;
    co_return;
  }
  // Remembers this particular search, because session.search may refer to a different one later.
  const Ref<MatchSearch> search = session.search;
  while (outcome.IsRunning() && search && !search->HasLostConnection()) {
    co_await NextFrame{};
    // The search may have disappeared during the frame, so it is tested again before its failure
    // is read.
    if (search && search->failure == MatchFailure::FriendAway) join->whileFriendAway();
  }
  if (!search) co_return;  // another search has replaced it
  // The search still exists but has no outcome, so the loop can only have ended because of the
  // lost connection.
  if (outcome.IsRunning()) {
    operation.State = Status::NetworkFailed;
    co_return session.CancelMatch();  // otherwise the battle could still begin later, unexpectedly
  }
  operation.isFriendAway = search->failure == MatchFailure::FriendAway;
  operation.hasTooManyWrongPasswords = search->failure == MatchFailure::TooManyWrongPasswords;
  operation.State = outcome.Succeeded()                         ? Status::Completed
                    : search->failure == MatchFailure::RoomFull ? Status::RoomFull
                                                                : Status::JoinFailed;
}

}  // namespace Viza
