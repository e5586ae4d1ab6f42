// The lobby's questions about other players: leaderboards and profiles.
#include "core/scenes/spotlight.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/outcome.h"
#include "player/backend/lobby_component.h"
#include "player/backend/play_fab_communicator.h"
#include "player/my_profile.h"
#include "player/player_data.h"
#include "records/leaderboard_records.h"

namespace Viza {

static void AskForRows(std::string_view function, JsonObject parameters,
                       LobbyComponent::OnLeaderboard onComplete, ErrorAction onError) {
  PlayFabCommunicator::ExecuteCloudScript(
      {function, "getLeaderboard", "added failed(2): "}, std::move(parameters),
      [onComplete = std::move(onComplete)](const JsonObject& reply) {
        Run(onComplete, reply.Get<std::vector<LeaderboardPlayer>>("data"), reply.Get<int>("pagenation"));
      },
      std::move(onError));
}

void LobbyComponent::GetGlobalLeaderboard(int seasonNumber, OnLeaderboard onComplete, ErrorAction onError) {
  JsonObject parameters;
  parameters.Add("id", std::int64_t{seasonNumber});
  AskForRows("getLeaderboard", std::move(parameters), std::move(onComplete), std::move(onError));
}

void LobbyComponent::GetGlobalLeaderboardWithKey(int seasonNumber, bool isBeginner, int pagenationKey,
                                                 OnLeaderboard onComplete, ErrorAction onError) {
  JsonObject parameters;
  parameters.Add("id", std::int64_t{seasonNumber});
  parameters.Add("isbeginner", isBeginner);
  parameters.Add("start_key", std::int64_t{pagenationKey});
  AskForRows("getLeaderboardLength", std::move(parameters), std::move(onComplete), std::move(onError));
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
  JsonObject parameters;
  parameters.Add("targetUserId", targetUserId);
  const Outcome answer;
  PlayFabCommunicator::ExecuteCloudScript(
      {"getProfile"}, std::move(parameters),
      [=](const JsonObject& reply) {
        const auto profile = reply.Get<std::optional<PlayerProfileData>>("data");
        if (!profile) {
          Log("getProfile failed(3): invalid profileData");
          return Run(failed);
        }
        if (Cache()) Cache()->Set(targetUserId, *profile);
        Run(succeed, *profile);
      },
      failed, answer.Success());
  co_await answer;
}

}  // namespace Viza
