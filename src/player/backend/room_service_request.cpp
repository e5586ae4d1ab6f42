#include "player/backend/room_service_request.h"

#include "online/accounts/account_client.h"
#include "rules/global_common.h"

namespace Viza {

WebRequest RoomServiceRequest(std::string_view path, std::string_view json, float timeOut) {
  WebRequest request =
      WebRequest::PostForm(*GlobalCommon::roomServerEndpoint + std::string(path), json, timeOut);
  request.headers.emplace_back(kTicketHeader, AccountClient::Instance().SessionTicket());
  return request;
}

}  // namespace Viza
