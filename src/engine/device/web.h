#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/in_game.h"

namespace Engine {

struct WebRequest {
  std::string address;                                       // http or https
  std::optional<std::string> body;                           // with one it is a POST
  std::vector<std::pair<std::string, std::string>> headers;  // name and value
  float timeOut = 0;  // so many seconds may pass without news; 0: it may take for ever

  static WebRequest Get(std::string address, float timeOut = 0);
  /// The text, URL-encoded as a whole, as form data.
  static WebRequest PostForm(std::string address, std::string_view text, float timeOut = 0);
  static WebRequest PostText(std::string address, std::string text, std::string contentType,
                             float timeOut = 0);
};

enum class WebResult {
  InProgress,
  Success,
  ConnectionError,      // no answer came
  ProtocolError,        // the answer's status is an error; it may have a body all the same
  DataProcessingError,  // what came makes no sense
};

struct WebReply {
  WebResult result = WebResult::InProgress;
  int status = 0;     // as HTTP counts
  std::string bytes;  // texts are UTF-8
  std::string error;  // for the log
  std::string from;   // the network address that answered; none within the process

  bool IsError() const { return result > WebResult::Success; }
};

class WebExchange;

/// A request under way, for a routine to await. Copies share it; it ends when the last of them is dropped.
class WebCall {
 public:
  explicit WebCall(std::shared_ptr<WebExchange> exchange) : m_exchange(std::move(exchange)) {}
  bool StillGoing() const { return Reply().result == WebResult::InProgress; }
  const WebReply& Reply() const;

 private:
  std::shared_ptr<WebExchange> m_exchange;
};

/// Sends now. The reply comes on a later frame, before the world's objects have their turn.
[[nodiscard]] WebCall SendWebRequest(const WebRequest& request);
/// The same for a request that outlives its sender. The callback, if any, comes exactly once.
void SendAndForget(const WebRequest& request, std::function<void(const WebReply&)> onReply = {});

/// For a program that ends: gives the requests that nobody awaits some more seconds.
void FinishForgotten(float seconds);

/// Answers requests within the process: calls `reply` with status and bytes, at once or later. Status 0
/// stands for a lost connection.
using WebReplier = std::function<void(int status, std::string bytes)>;
using WebHandler = std::function<void(const WebRequest& request, WebReplier reply)>;

/// From now on the handler gets this world's requests to the address and to all paths below it; the network
/// gets the rest.
void AnswerWebRequests(std::string address, WebHandler handler);

/// Whether a long reply comes over a thin line: somebody who waits for it needn't be alarmed.
bool IsReplyArriving();

/// The frame's turn for the web.
void DeliverWebReplies();

}  // namespace Engine
