#include "player/lobby/leaderboard_questions.h"

#include <memory>

#include "core/debug_extension.h"
#include "engine/json.h"
#include "engine/letters.h"
#include "player/backend/account_reader.h"
#include "player/backend/ask_until_answered.h"
#include "player/backend/lobby_component.h"
#include "player/backend/room_service_request.h"
#include "player/player_data.h"
#include "player/session/play_fab_auth_service.h"

namespace Viza {

/// Until there is an answer: whoever has opened a leaderboard waits for it, and nobody else asks again.
static Routine SendLambda(std::function<WebRequest()> question,
                          std::function<void(const std::string&)> onSuccess) {
  const auto body = std::make_shared<std::string>();
  co_await AskUntilAnswered([=](const auto& onAnswer, const auto& onFailed) {
    SendAndForget(question(), [=](const WebReply& reply) {
      if (reply.IsError()) {
        DebugExtension::LogClan(reply.error);
        return onFailed();
      }
      *body = reply.bytes;
      onAnswer();
    });
  });
  if (!body->empty()) onSuccess(*body);
}

Routine LeaderboardQuestions::GetLocalLeaderboard(LocalLeaderboardRequestType type, std::string group_key) {
  constexpr float kTimeOut = 180;
  const bool allocates = type == LocalLeaderboardRequestType::Allocate;
  const GroupLeaderboardInfo::RequestParam param{group_key, allocates ? "allocate" : "rank",
                                                 PlayFabAuthService::PlayFabId};
  co_await SendLambda(
      [param] { return RoomServiceRequest("/getleaderboard", WriteJson(param), kTimeOut); },
      [allocates](const std::string& body) {
        if (allocates) {
          const auto info = ReadJson<GroupLeaderboardInfo>(body);
          if (!info || !info->success) return;
          const GroupLeaderboardInfo::Data& data = info->data;
          PlayerData::instance().leaderboard = {data.group, data.group_id, data.start_time, data.end_time,
                                                data.tier};
          LocalLeaderboardNewAllocated->Raise();
          if (data.send_reward == "true")  // the league before is over: its prize comes by letter
            AccountReader::instance()->ReadAnew([] { LobbyComponent::UpdateInbox({}, {}); });
        } else if (auto rank = ReadJson<GroupLeaderboardRank>(body); rank && rank->success) {
          BattleArenaDataReceived->Raise(BattleArenaNotifier::ToBattleArenaData(std::move(rank->data)));
        }
      });
}

static std::function<WebRequest()> WeeklyRequest(const char* path, const std::string& groupKey) {
  constexpr float kTimeOut = 600;
  const WeeklyDungeonLeaderboardNet::RequestParam param{PlayFabAuthService::PlayFabId, groupKey};
  return [=] { return RoomServiceRequest(path, WriteJson(param), kTimeOut); };
}

/// Also without success: then whoever waits for rows learns that there are none.
static void Take(const std::string& body,
                 const Event<const std::vector<WeeklyDungeonLeaderboardRow>&>& event) {
  const auto reply = ReadJson<WeeklyDungeonLeaderboardNet>(body).value_or(WeeklyDungeonLeaderboardNet());
  if (!reply.success) LogWarning("The week's leaderboard was refused");
  event.Raise(reply.data);
}

Routine LeaderboardQuestions::GetWeeklyDungeonLeaderboard(std::string groupKey) {
  co_await SendLambda(WeeklyRequest("/leaderboard/getweekly", groupKey),
                      [](const std::string& body) { Take(body, *WeeklyDungeonLeaderboardReceived); });
}
Routine LeaderboardQuestions::GetWeeklyClanDungeonLeaderboard(std::string groupKey) {
  co_await SendLambda(WeeklyRequest("/leaderboard/getclan", groupKey),
                      [](const std::string& body) { Take(body, *WeeklyClanDungeonLeaderboardReceived); });
}

}  // namespace Viza
