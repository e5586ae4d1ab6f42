#include "player/backend/room_service_request.h"

#include "engine/clock.h"
#include "engine/world.h"
#include "online/accounts/account_client.h"
#include "rules/global_common.h"

namespace Viza {

WebRequest RoomServiceRequest(std::string_view path, std::string_view json, float timeOut) {
  WebRequest request =
      WebRequest::PostForm(*GlobalCommon::roomServerEndpoint + std::string(path), json, timeOut);
  request.headers.emplace_back(kTicketHeader, AccountClient::Instance().SessionTicket());
  return request;
}

Routine AskRoomService(std::string path, std::string json, float patience,
                       std::function<void(const WebReply&)> onEnd) {
  constexpr float kPause = 0.5f;
  const Clock& clock = World::Current().GetClock();
  const double end = clock.LivedTime() + patience;
  while (true) {
    const WebCall call = SendWebRequest(RoomServiceRequest(path, json));
    co_await call;
    const bool isAnswered = call.Reply().status != 0 && call.Reply().status < 500;
    if (isAnswered || clock.LivedTime() >= end) co_return onEnd(call.Reply());
    co_await Seconds{kPause};
  }
}

}  // namespace Viza
