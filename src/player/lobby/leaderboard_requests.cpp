#include "player/lobby/leaderboard_requests.h"

#include "core/debug_extension.h"
#include "engine/json.h"
#include "engine/string_utils.h"
#include "player/backend/account_reader.h"
#include "player/backend/lobby_component.h"
#include "player/backend/room_service_request.h"
#include "player/player_data.h"
#include "player/session/play_fab_auth_service.h"

namespace Viza {

static Routine SendLambda(std::string path, std::string json, double timeoutSeconds,
                          std::function<void(const std::string&)> onSuccess) {
  return CallRoomService(std::move(path), std::move(json), {.timeoutSeconds = timeoutSeconds},
                         [onSuccess = std::move(onSuccess)](const WebReply& reply) {
                           if (reply.IsError()) DebugExtension::LogClan(reply.error);
                           if (reply.IsError()) return RequestResult::NoReply;
                           if (!reply.body.empty()) onSuccess(reply.body);
                           return RequestResult::Succeeded;
                         });
}

Routine LeaderboardRequests::GetLocalLeaderboard(LocalLeaderboardRequestType type, std::string group_key) {
  constexpr double kTimeoutSeconds = 180;
  const bool allocates = type == LocalLeaderboardRequestType::Allocate;
  const GroupLeaderboardInfo::RequestParam param{group_key, allocates ? "allocate" : "rank",
                                                 PlayFabAuthService::PlayFabId};
  co_await SendLambda(
      "/getleaderboard", WriteJson(param), kTimeoutSeconds, [allocates](const std::string& body) {
        if (allocates) {
          const auto info = ReadJson<GroupLeaderboardInfo>(body);
          if (!info || !info->success) return;
          const GroupLeaderboardInfo::Data& data = info->data;
          PlayerData::instance().leaderboard = {data.group, data.group_id, data.start_time, data.end_time,
                                                data.tier};
          if (data.send_reward != "true") return LocalLeaderboardNewAllocated->Raise();
          // The account has changed, and prizes may have arrived by mail.
          AccountReader::instance()->Reload([] {
            LocalLeaderboardNewAllocated->Raise();
            LobbyComponent::UpdateInbox({}, {});
          });
        } else if (auto rank = ReadJson<GroupLeaderboardRank>(body); rank && rank->success) {
          BattleArenaDataReceived->Raise(BattleArenaNotifier::ToBattleArenaData(std::move(rank->data)));
        }
      });
}

/// Requests the leaderboard of the week `groupKey` and raises the event with the leaderboard's rows. If the
/// server refuses, the event has no rows.
static Routine RequestWeeklyLeaderboard(std::string path, const std::string& groupKey,
                                        const Event<const std::vector<WeeklyDungeonLeaderboardRow>&>& event) {
  constexpr double kTimeoutSeconds = 600;
  const WeeklyDungeonLeaderboardNet::RequestParam param{PlayFabAuthService::PlayFabId, groupKey};
  return SendLambda(std::move(path), WriteJson(param), kTimeoutSeconds, [&event](const std::string& body) {
    const auto reply = ReadJson<WeeklyDungeonLeaderboardNet>(body).value_or(WeeklyDungeonLeaderboardNet());
    if (!reply.success) LogWarning("The server refused to send the weekly leaderboard");
    event.Raise(reply.data);
  });
}

Routine LeaderboardRequests::GetWeeklyDungeonLeaderboard(std::string groupKey) {
  return RequestWeeklyLeaderboard("/leaderboard/getweekly", groupKey, *WeeklyDungeonLeaderboardReceived);
}
Routine LeaderboardRequests::GetWeeklyClanDungeonLeaderboard(std::string groupKey) {
  return RequestWeeklyLeaderboard("/leaderboard/getclan", groupKey, *WeeklyClanDungeonLeaderboardReceived);
}

}  // namespace Viza
