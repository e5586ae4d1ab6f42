#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/using_engine.h"

namespace Engine {

struct WebRequest {
  std::string address;                                       // http or https
  std::optional<std::string> body;                           // if set, the request is a POST
  std::vector<std::pair<std::string, std::string>> headers;  // name and value
  // In seconds; 0 means no limit. A network transfer may take longer while it makes progress.
  float timeoutSeconds = 0;

  static WebRequest Get(std::string address, float timeoutSeconds = 0);
  /// Returns a POST request with the text as form data, URL-encoded as a whole.
  static WebRequest PostFormEncoded(std::string address, std::string_view text, float timeoutSeconds = 0);
  static WebRequest PostText(std::string address, std::string text, std::string contentType,
                             float timeoutSeconds = 0);
};

enum class WebResult {
  InProgress,
  Success,
  ConnectionError,  // no complete reply was received
  HttpStatusError,  // the status isn't 2xx; the reply may have a body nevertheless
  InvalidReply,     // the reply is invalid
};

struct WebReply {
  WebResult result = WebResult::InProgress;
  int status = 0;  // the HTTP status code
  std::string body;
  std::string error;          // a description of the error for the log
  std::string serverAddress;  // the server's IP address, if it is known

  bool IsError() const { return result > WebResult::Success; }
};

class WebExchange;

/// A request that was sent. A routine can await its reply. Copies share the request, which is cancelled when
/// the last copy is destroyed.
class WebCall {
 public:
  explicit WebCall(std::shared_ptr<WebExchange> exchange) : m_exchange(std::move(exchange)) {}
  bool IsRunning() const { return Reply().result == WebResult::InProgress; }
  const WebReply& Reply() const;

 private:
  std::shared_ptr<WebExchange> m_exchange;
};

/// Sends a request. Its reply is set in a later call of DeliverWebReplies().
[[nodiscard]] WebCall SendWebRequest(const WebRequest& request);
/// Sends a request that isn't cancelled when its sender is destroyed. Calls `onReply`, if it is set, with the
/// reply or the error.
void SendDetachedRequest(const WebRequest& request, std::function<void(const WebReply&)> onReply = {});

/// Waits up to this many seconds for the requests from SendDetachedRequest(), at the end of the program.
void WaitForDetachedRequests(float seconds);

/// A handler answers a request within the process. It calls `reply` with the HTTP status and the content,
/// immediately or later. Status 0 means a lost connection.
using WebReplyCallback = std::function<void(int status, std::string bytes)>;
using WebHandler = std::function<void(const WebRequest& request, WebReplyCallback reply)>;

/// Registers a handler for this world's requests to the address and to all paths below it. Requests without a
/// handler go to the network.
void AddWebHandler(std::string address, WebHandler handler);

/// Whether a download that takes long has received data in the last five seconds.
bool IsLongReplyArriving();

/// Delivers the replies that have arrived. Called in each frame.
void DeliverWebReplies();

}  // namespace Engine
