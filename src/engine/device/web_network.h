#pragma once
#include <functional>
#include <memory>
#include <vector>

#include "engine/device/host_names.h"
#include "engine/device/web.h"

namespace Engine {

struct WebTime;
struct WebTransfer;

/// Carries web requests over the network. It has no thread: news comes when it is asked for.
class WebNetwork {
 public:
  /// Sends now; `onReply` comes from a later Poll. The request ends when the result is dropped.
  std::shared_ptr<void> Send(const WebRequest& request, std::function<void(WebReply)> onReply);
  void Poll();
  bool IsReplyArriving() const;

 private:
  void Begin(const std::shared_ptr<WebTransfer>& transfer);

  std::shared_ptr<void> m_connections;
  std::shared_ptr<WebTime> m_time;  // of these
  HostNames m_names;
  std::map<std::string, std::string> m_answering;     // the address of each host that did so last
  std::vector<std::weak_ptr<WebTransfer>> m_waiting;  // for an address
};

}  // namespace Engine
