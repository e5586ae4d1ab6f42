#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/device/host_resolver.h"
#include "engine/device/web.h"

namespace Engine {

struct TimeoutClock;
struct WebTransfer;

/// Sends web requests over the network. Transfers only progress during Send() and Poll().
class WebNetwork {
 public:
  /// Sends a request and calls `onReply` when it has ended, which can be before this function returns. The
  /// request is cancelled when the returned object is destroyed.
  std::shared_ptr<void> Send(const WebRequest& request, std::function<void(WebReply)> onReply);
  void Poll();
  bool IsLongReplyArriving() const;

 private:
  void StartTransfer(const std::shared_ptr<WebTransfer>& transfer);

  std::shared_ptr<void> m_multiHandle;
  std::shared_ptr<TimeoutClock> m_timeoutClock;  // the clock for timeouts
  HostResolver m_hostResolver;
  std::map<std::string, std::string> m_lastReplyingAddresses;  // for each host, the address that replied last
  std::vector<std::weak_ptr<WebTransfer>> m_transfers;
  std::vector<std::weak_ptr<WebTransfer>> m_transfersAwaitingLookup;  // whose host is still being looked up
};

}  // namespace Engine
