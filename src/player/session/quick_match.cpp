// How a search finds a room with a stranger.
#include <algorithm>

#include "core/kits/crash_report_extensions.h"
#include "engine/device/application.h"
#include "engine/json.h"
#include "online/rooms/room_client.h"
#include "player/backend/room_service_request.h"
#include "player/player_data.h"
#include "player/session/match_search.h"
#include "player/session/online_manager.h"
#include "player/session/play_fab_auth_service.h"
#include "rules/constants/lobby.h"
#include "rules/constants/online.h"
#include "rules/time_helper.h"
#include "rules/title_data.h"

namespace Viza {

void MatchSearch::FindStranger() {
  m_role = Role::Seeker;
  quickMatchStartTimestamp = TimeHelper::NowTimestamp();
  BeginSearch();
  Start(FindQuickMatch(), m_routine);
}

RoomNameInfo::RequestParam MatchSearch::RoomQuestion(std::string region) const {
  return {.uid = PlayFabAuthService::PlayFabId,
          .mode = std::string(NameOf(m_match.gameMode)),
          .trophy = PlayerData::instance().BattleTrophy(),
          .dungeonId = m_match.dungeonId,
          .dungeonLevel = m_match.dungeonLevel,
          .targetRoomName = {},
          .region = std::move(region),
          .appVersion = Application::current->version};
}

/// Dungeons are played with the nearest region only, which is the first.
static WebRequest QuickMatchRequest(RoomNameInfo::RequestParam question, std::vector<std::string> regions) {
  question.winStreak = PlayerData::instance().WinStreak();
  question.content = TitleData::instance().HashCode();
  if (question.mode == NameOf(GameMode::Dungeon) || question.trophy < Constants::minTrophyForGlobalMatch)
    return RoomServiceRequest("/getroomname", WriteJson(question), Constants::sendWebRequestTimeout);
  const RoomNameInfoGlobal::GlobalRequestParam global{.uid = question.uid,
                                                      .mode = question.mode,
                                                      .trophy = question.trophy,
                                                      .winStreak = question.winStreak,
                                                      .dungeonId = question.dungeonId,
                                                      .dungeonLevel = question.dungeonLevel,
                                                      .regions = std::move(regions),
                                                      .appVersion = question.appVersion,
                                                      .content = question.content};
  return RoomServiceRequest("/getroomnameglobal", WriteJson(global), Constants::sendWebRequestTimeout);
}

Routine MatchSearch::FindQuickMatch() {
  currentRoomNameInfo.reset();
  co_await Disconnect();
  while (!currentRoomNameInfo) {
    const std::vector<std::string> regions = Session().Regions();
    const WebRequest request = QuickMatchRequest(RoomQuestion(regions.front()), regions);
    CrashReportExtensions::QuickMatchCustomKey("WebRequest", request.address);
    CrashReportExtensions::QuickMatchCustomKey("GameMode", NameOf(m_match.gameMode));
    CrashReportExtensions::Log("web request");
    const WebCall call = SendWebRequest(request);
    co_await call;
    CrashReportExtensions::Log("web request responded");
    const auto info = ReadJson<RoomNameInfo>(call.Reply().bytes);
    if (!call.Reply().IsError() && info && info->success) {
      currentRoomNameInfo = info;
    } else {
      CrashReportExtensions::Log("api fail " + call.Reply().error + call.Reply().bytes);
      co_await CatchUp(call.Reply().status);
      failure = FailureOf(call.Reply().status);
      if (failure == MatchFailure::ServicesFull && Now() - m_searchBegin > Constants::longestWayToRooms)
        co_return GiveUp();
      co_await Seconds{RoomNameInfo::waitSecForFail};
    }
  }
  co_await JoinQuickMatch();
}

/// Whoever comes second leaves the first some time to make the room.
Routine MatchSearch::JoinQuickMatch() {
  const RoomNameInfo::Data place = currentRoomNameInfo->data;
  CrashReportExtensions::QuickMatchCustomKey("RoomName", place.roomName);
  co_await ConnectForMatch(getRegionFromRoomName(place.roomName));
  if (place.master) co_return CreateRoom(place.roomName, false);
  constexpr double kTimeToMake = Constants::maxWaitingTimeForJustCreatedRoom;
  const auto made = static_cast<std::int32_t>(place.createdAt / 1'000);
  const std::chrono::duration<double> age = -TimeHelper::LeftTicks(made);  // the services' clock may be ahead
  const double ready = Now() + std::clamp(kTimeToMake - age.count(), 0.0, kTimeToMake);
  co_await Until{[ready] { return Now() >= ready; }};
  RoomClient::Instance().JoinRoom(place.roomName);
}

/// Out of a room that has brought nobody. The search may end before the room is left.
void MatchSearch::QuickMatchAgain() {
  const auto searchOn = [this] {
    if (IsGoingOn()) Start(FindQuickMatch(), m_routine);
  };
  Session().Leave(this, searchOn, false);
}

Routine MatchSearch::RetryQuickJoin() {
  co_await Seconds{RoomNameInfo::waitSecForFail};
  RoomClient::Instance().JoinRoom(currentRoomNameInfo->data.roomName);
}

void MatchSearch::TellOfCancellation() const {
  const Room* room = RoomClient::Instance().CurrentRoom();
  const std::string place = room                  ? room->Name()
                            : currentRoomNameInfo ? currentRoomNameInfo->data.roomName
                                                  : "";
  const CancelledMatch::RequestParam request{PlayFabAuthService::PlayFabId, place};
  SendAndForget(RoomServiceRequest("/cancelmatch", WriteJson(request), Constants::sendWebRequestTimeout),
                [](const WebReply&) {});
}

}  // namespace Viza
