#include "player/session/match_helper.h"

#include "engine/event.h"
#include "engine/outcome.h"
#include "player/session/match_search.h"
#include "player/session/online_manager.h"

namespace Viza {

struct MatchHelper::Join {
  std::shared_ptr<MatchAsyncOperation> operation;
  Match match;
  FriendRoom room;
  Outcome outcome;
  Callback<> onJoined;
};

std::shared_ptr<MatchAsyncOperation> MatchHelper::JoinWithRoomId(GameMode gameMode,
                                                                 const std::string& dungeonId,
                                                                 int dungeonLevel, const std::string& id,
                                                                 int failRetryCount, const Referable* owner,
                                                                 std::function<void()> onJoined) {
  const auto join = std::make_shared<Join>();
  join->operation = std::make_shared<MatchAsyncOperation>();
  join->match = {gameMode, dungeonId, dungeonLevel, this, join->outcome.Failure()};
  join->room = {.id = id, .failRetryCount = failRetryCount, .afterSuccess = join->outcome.Success()};
  join->onJoined.Set(owner, std::move(onJoined));
  Start(Run(join), m_routine);
  return join->operation;
}

Routine MatchHelper::Run(std::shared_ptr<Join> join) {
  using Status = MatchAsyncOperation::Status;
  MatchAsyncOperation& operation = *join->operation;
  OnlineManager& session = **OnlineManager::instance;
  if (!session.FriendMatch(join->match, join->room)) {
    operation.State = Status::PrepareFailed;
    co_return;
  }
  const Ref<MatchSearch> search = session.search;
  co_await Until{[=] { return !join->outcome.StillGoing() || !search || search->HasLostConnection(); }};
  if (!search) co_return;  // the next one has taken its place
  if (join->outcome.Succeeded()) {
    operation.State = Status::Completed;
    co_return join->onJoined();
  }
  operation.State = join->outcome.StillGoing()               ? Status::NetworkFailed
                    : search->failure == MatchFailure::Taken ? Status::Taken
                                                             : Status::JoinFailed;
  if (join->outcome.StillGoing()) session.CancelMatch();  // else the battle would come later, unexpected
}

}  // namespace Viza
