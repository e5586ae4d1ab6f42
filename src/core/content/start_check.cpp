#include "core/content/start_check.h"

#include "engine/device/web.h"
#include "engine/log.h"
#include "engine/read_number.h"
#include "engine/string_utils.h"
#include "online/protocol_version.h"
#include "online/service_transport.h"
#include "rules/constants/online.h"

namespace Viza {

int ToNumber(std::string_view text) { return ReadNumber<int>(Trim(text)).value_or(0); }

Routine StartCheck::Check(bool hardCheck) {
  if (m_state == State::Checking) {
    co_await Seconds{0.1f};
    co_return;
  }
  m_state = State::Checking;
  WebRequest request = WebRequest::Get(m_address, static_cast<float>(Constants::sendWebRequestTimeout));
  request.headers.emplace_back(kProtocolVersionHeader, std::to_string(kProtocolVersion));
  const WebCall call = SendWebRequest(request);
  co_await call;
  const WebReply& reply = call.Reply();
  if (reply.IsError() || !HandleReply(reply.body, hardCheck)) {
    LogWarning(m_address + ": " + (reply.IsError() ? reply.error : "unexpected reply"));
    HandleFailure(hardCheck);
    if (hardCheck) co_await Seconds{0.5f};
  }
  co_await EndOfFrame{};
}

void StartCheck::HandleFailure(bool hardCheck) {
  if (!hardCheck) return GoToNext();
  if (tryCount++ <= maxTryCount) {
    m_state = State::Failed;
    return;
  }
  // The state stays at Checking, so that no request is sent while the player reads the message.
  m_dialogs.showOfflineMessage([this] {
    tryCount = 0;
    m_state = State::Failed;
  });
}

}  // namespace Viza
