// The lobby's server calls for other players' data: leaderboards and profiles.
#include "core/scenes/spotlight.h"
#include "engine/log.h"
#include "engine/outcome.h"
#include "player/backend/call_server_function.h"
#include "player/backend/lobby_component.h"
#include "player/my_profile.h"
#include "player/player_data.h"
#include "records/functions/account.h"
#include "records/functions/season.h"

namespace Viza {

template <class Function>
static void RequestLeaderboardRows(const Function& function, LobbyComponent::OnLeaderboard onComplete,
                                   ErrorAction onError) {
  Call(
      function,
      [onComplete = std::move(onComplete)](const auto& reply) {
        Run(onComplete, reply.data, reply.pagenation);
      },
      std::move(onError));
}

void LobbyComponent::GetGlobalLeaderboard(int seasonNumber, OnLeaderboard onComplete, ErrorAction onError) {
  RequestLeaderboardRows(Functions::GetLeaderboard{seasonNumber}, std::move(onComplete), std::move(onError));
}

void LobbyComponent::GetGlobalLeaderboardWithKey(int seasonNumber, bool isBeginner, int paginationKey,
                                                 OnLeaderboard onComplete, ErrorAction onError) {
  RequestLeaderboardRows(Functions::GetLeaderboardLength{seasonNumber, isBeginner, paginationKey},
                         std::move(onComplete), std::move(onError));
}

static SceneCache* Cache() {
  BaseScene* scene = Spotlight::sceneCommand();
  return scene ? &scene->Cache() : nullptr;
}

Routine LobbyComponent::GetProfileAsync(std::string targetUserId,
                                        std::function<void(const PlayerProfileData&)> succeed,
                                        std::function<void()> failed) {
  if (PlayerData::IsMe(targetUserId)) {
    Run(succeed, MyProfileData());
    co_return;
  }
  if (PlayerProfileData known; Cache() && Cache()->TryGet(targetUserId, known)) {
    Run(succeed, known);
    co_return;
  }
  const Outcome answer;
  Call(
      Functions::GetProfile{targetUserId},
      [=](const auto& reply) {
        const std::optional<PlayerProfileData>& profile = reply.data;
        if (!profile) {
          Log("getProfile failed(3): invalid profileData");
          return Run(failed);
        }
        if (Cache()) Cache()->Set(targetUserId, *profile);
        Run(succeed, *profile);
      },
      failed, answer.SuccessCallback());
  co_await answer;
}

}  // namespace Viza
