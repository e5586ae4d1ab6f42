#pragma once
#include <functional>
#include <memory>

#include "engine/device/web.h"

namespace Engine {

struct WebTime;

/// Carries web requests over the network. It has no thread: news comes when it is asked for.
class WebNetwork {
 public:
  /// Sends now; `onReply` comes from a later Poll. The request ends when the result is dropped.
  std::shared_ptr<void> Send(const WebRequest& request, std::function<void(WebReply)> onReply);
  void Poll();
  bool IsReplyArriving() const;

 private:
  std::shared_ptr<void> m_connections;
  std::shared_ptr<WebTime> m_time;  // of these
};

}  // namespace Engine
