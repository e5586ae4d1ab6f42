// How a search finds a room with a stranger.
#include <algorithm>

#include "core/platform/crash_report_extensions.h"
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

namespace Viza {

void MatchSearch::StartQuickMatch() {
  m_role = Role::Seeker;
  quickMatchStartTimestamp = TimeHelper::NowTimestamp();
  EnterSearchStage();
  StartRoutine(FindQuickMatch(), m_routine);
}

RoomNameInfo::RequestParam MatchSearch::MakeRoomRequest(std::string region) const {
  return {.uid = PlayFabAuthService::PlayFabId,
          .mode = std::string(NameOf(m_match.gameMode)),
          .trophy = PlayerData::instance().BattleTrophy(),
          .dungeonId = m_match.dungeonId,
          .dungeonLevel = m_match.dungeonLevel,
          .targetRoomName = {},
          .region = std::move(region),
          .appVersion = Application::current->version};
}

static std::string WriteGlobalRoomRequest(const RoomNameInfo::RequestParam& request,
                                          const std::vector<std::string>& regions) {
  return WriteJson(RoomNameInfoGlobal::GlobalRequestParam{.uid = request.uid,
                                                          .mode = request.mode,
                                                          .trophy = request.trophy,
                                                          .winStreak = request.winStreak,
                                                          .dungeonId = request.dungeonId,
                                                          .dungeonLevel = request.dungeonLevel,
                                                          .regions = regions,
                                                          .appVersion = request.appVersion});
}

/// Joins the room to which this bot was called. The bot doesn't look for another one.
Routine MatchSearch::JoinAssignedRoom() {
  if (currentRoomNameInfo) co_return GiveUp();
  currentRoomNameInfo = RoomNameInfo{.success = true, .data = {.roomName = m_match.assignedRoom}};
  co_await Disconnect();
  co_await JoinQuickMatch();
}

/// Requests a room from the server, and joins or creates it. Dungeon games, and players with fewer than
/// `minTrophyForGlobalMatch` trophies, only use the player's preferred region.
Routine MatchSearch::FindQuickMatch() {
  if (!m_match.assignedRoom.empty()) co_return co_await JoinAssignedRoom();
  currentRoomNameInfo.reset();
  co_await Disconnect();
  const std::vector<std::string> regions = Session().Regions();
  RoomNameInfo::RequestParam request = MakeRoomRequest(regions.front());
  request.winStreak = PlayerData::instance().WinStreak();
  const bool usesPreferredRegionOnly =
      m_match.gameMode == GameMode::Dungeon || request.trophy < Constants::minTrophyForGlobalMatch;
  CrashReportExtensions::QuickMatchCustomKey("GameMode", request.mode);
  CrashReportExtensions::Log("web request");
  co_await CallRoomService(
      usesPreferredRegionOnly ? "/getroomname" : "/getroomnameglobal",
      usesPreferredRegionOnly ? WriteJson(request) : WriteGlobalRoomRequest(request, regions),
      {.maxDelaySeconds = RoomNameInfo::waitSecForFail},
      [this](const WebReply& reply) { return OnRoomNameReply(reply); });
  if (!currentRoomNameInfo) co_return GiveUp();
  co_await JoinQuickMatch();
}

RequestResult MatchSearch::OnRoomNameReply(const WebReply& reply) {
  CrashReportExtensions::Log("web request responded " + reply.error);
  failure = FailureOf(reply.status);
  const auto info = ReadJson<RoomNameInfo>(reply.body);
  if (!reply.IsError() && info && info->success) currentRoomNameInfo = info;
  if (currentRoomNameInfo) return RequestResult::Succeeded;
  const bool hasTimeLeft = CappedRealTime() - m_roomWaitStartedAt < Constants::kRoomConnectionTimeoutSeconds;
  return failure == MatchFailure::ServerStorageFull && !hasTimeLeft ? RequestResult::Refused
                                                                    : RequestResult::NoReply;
}

/// Enters the room that the server has assigned. The second player waits a moment, so that the first one can
/// create the room.
Routine MatchSearch::JoinQuickMatch() {
  const RoomNameInfo::Data assignedRoom = currentRoomNameInfo->data;
  CrashReportExtensions::QuickMatchCustomKey("RoomName", assignedRoom.roomName);
  co_await ConnectForMatch(getRegionFromRoomName(assignedRoom.roomName));
  if (assignedRoom.master) co_return CreateRoom(assignedRoom.roomName, false);
  constexpr double kRoomCreationSeconds = Constants::maxWaitingTimeForJustCreatedRoom;
  const auto createdAt = static_cast<std::int32_t>(assignedRoom.createdAt / 1'000);
  // Negative if the server's clock is ahead.
  const std::chrono::duration<double> age = -TimeHelper::LeftTicks(createdAt);
  const double joinAt =
      CappedRealTime() + std::clamp(kRoomCreationSeconds - age.count(), 0.0, kRoomCreationSeconds);
  co_await Until{[joinAt] { return CappedRealTime() >= joinAt; }};
  RoomClient::Instance().JoinRoom(assignedRoom.roomName);
}

Routine MatchSearch::RetryQuickJoin() {
  co_await Seconds{RoomNameInfo::waitSecForFail};
  RoomClient::Instance().JoinRoom(currentRoomNameInfo->data.roomName);
}

void MatchSearch::SendCancelRequest() const {
  const Room* room = RoomClient::Instance().CurrentRoom();
  const std::string roomName = room                  ? room->Name()
                               : currentRoomNameInfo ? currentRoomNameInfo->data.roomName
                                                     : "";
  const CancelledMatch::RequestParam request{PlayFabAuthService::PlayFabId, roomName};
  SendDetachedRequest(
      MakeRoomServiceRequest("/cancelmatch", WriteJson(request), Constants::sendWebRequestTimeout),
      [](const WebReply&) {});
}

}  // namespace Viza
