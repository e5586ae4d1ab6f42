#include "player/backend/room_service_request.h"

#include "engine/log.h"
#include "online/accounts/account_client.h"
#include "online/rooms/room_client.h"
#include "player/backend/callbacks.h"
#include "player/backend/play_fab_communicator.h"
#include "player/player_data_ready.h"
#include "rules/global_common.h"
#include "rules/title_data.h"

namespace Viza {

/// Whether the request is for a battle with another player. Such a request includes the fingerprint of the
/// client's title data, because both players must use the same data.
static bool IsMatchRequest(std::string_view path) {
  return path.starts_with("/getroomname") || path.ends_with("passwordroom");
}

WebRequest MakeRoomServiceRequest(std::string_view path, std::string_view json, float requestTimeoutSeconds) {
  WebRequest request = WebRequest::PostFormEncoded(*GlobalCommon::roomServerEndpoint + std::string(path),
                                                   json, requestTimeoutSeconds);
  request.headers.emplace_back(kTicketHeader, AccountClient::Instance().SessionTicket());
  if (IsMatchRequest(path))
    request.headers.emplace_back(kContentHashHeader, std::to_string(TitleData::instance().HashCode()));
  return request;
}

static Routine SendRoomServiceRequest(std::string path, std::string json,
                                      std::function<RequestResult(const WebReply&)> handleReply,
                                      float requestTimeoutSeconds, RequestResult& result) {
  constexpr int kStatusSessionExpired = 401;
  const WebCall call = SendWebRequest(MakeRoomServiceRequest(path, json, requestTimeoutSeconds));
  co_await call;
  if (call.Reply().status == kStatusSessionExpired) co_return RenewRoomIdentity();
  if (call.Reply().status == kStatusContentOutdated)
    co_return co_await RunWithRetries(PlayFabCommunicator::LoadTitleData);
  result = handleReply(call.Reply());
}

Routine CallRoomService(std::string path, std::string json, RetryPolicy retryPolicy,
                        std::function<RequestResult(const WebReply&)> handleReply, RequestCallback onEnd,
                        float requestTimeoutSeconds) {
  return RunWithRetries(
      [=](RequestResult& result) {
        return SendRoomServiceRequest(path, json, handleReply, requestTimeoutSeconds, result);
      },
      std::move(retryPolicy), std::move(onEnd));
}

void RenewRoomIdentity(RequestCallback onEnd) {
  static PerWorld<std::vector<RequestCallback>> s_waitingCallbacks;  // all wait for the same reply
  s_waitingCallbacks->push_back(std::move(onEnd));
  if (s_waitingCallbacks->size() > 1) return;
  const auto notifyWaiting = [](RequestResult result) {
    for (const RequestCallback& each : std::exchange(*s_waitingCallbacks, {})) Run(each, result);
  };
  AccountClient& accounts = AccountClient::Instance();
  accounts.Send(
      GetPhotonAuthenticationToken{"rooms"},  // requests a token for the room service
      [notifyWaiting,
       isSessionOver = accounts.MakeSessionEndCheck()](const PhotonAuthenticationToken& result) {
        if (isSessionOver())
          return notifyWaiting(RequestResult::NoReply);  // the next session requests its own token
        RoomClient::Instance().identity = {*signedInPlayFabId, result.PhotonCustomAuthenticationToken};
        notifyWaiting(RequestResult::Succeeded);
      },
      [notifyWaiting](const AccountError& error) {
        Log("OnPlayFabError " + error.GenerateErrorReport());
        notifyWaiting(RequestResultOf(error.Error));
      });
}

}  // namespace Viza
