/*
 * Sends web requests and delivers their replies at one point in each frame. A request goes to a
 * matching handler within the process, or else to the network. Both put their replies into one
 * list, from which DeliverWebReplies() moves them into the exchanges. The list refers to the
 * exchanges weakly, so the reply to a cancelled request is dropped.
 */
#include "engine/device/web.h"

#include <algorithm>
#include <chrono>
#include <thread>

#include "engine/clock.h"
#include "engine/device/encoding.h"
#include "engine/device/web_network.h"
#include "engine/log.h"
#include "engine/world.h"

namespace Engine {

// The shared state of one request. The reply stays InProgress until DeliverWebReplies() sets it,
// once at most.
class WebExchange {
 public:
  WebReply reply;
  std::shared_ptr<void> transfer;  // the network transfer, until it has ended
  std::function<void(const WebReply&)> onReply;
};

namespace {

/// The requests of a world and their handlers.
struct WebClient {
  struct Handler {
    std::string address;
    WebHandler handle;
  };
  struct Deadline {  // for requests that a handler answers; network requests have their own deadlines
    std::weak_ptr<WebExchange> exchange;
    double dueAt;
  };
  struct ArrivedReply {
    std::weak_ptr<WebExchange> exchange;
    WebReply reply;
  };

  std::vector<Handler> handlers;
  std::vector<Deadline> deadlines;
  /// Keeps the exchanges of SendDetachedRequest() alive.
  std::vector<std::shared_ptr<WebExchange>> detachedExchanges;
  // Shared with the reply callbacks, because a handler may keep its callback and call it after
  // this client is gone.
  std::shared_ptr<std::vector<ArrivedReply>> arrivedReplies = std::make_shared<std::vector<ArrivedReply>>();
  WebNetwork network;

  std::shared_ptr<WebExchange> Send(const WebRequest& request);
  const Handler* FindHandler(std::string_view address) const;
  void TimeOutOverdueRequests();
};

const PerWorld<WebClient> s_client;

bool HasLineBreak(std::string_view text) { return text.find_first_of("\r\n") != std::string_view::npos; }

/// Sets the result according to the status, unless it is set already.
WebReply WithResultFromStatus(WebReply reply) {
  if (reply.result != WebResult::InProgress) return reply;
  // For example, 204 gives Success, 404 gives HttpStatusError, and 0 gives ConnectionError.
  if (reply.status >= 200 && reply.status < 300) {
    reply.result = WebResult::Success;
  } else {
    reply.result = reply.status == 0 ? WebResult::ConnectionError : WebResult::HttpStatusError;
    reply.error = reply.status == 0 ? "no connection" : "HTTP status " + std::to_string(reply.status);
  }
  return reply;
}

std::shared_ptr<WebExchange> WebClient::Send(const WebRequest& request) {
  auto exchange = std::make_shared<WebExchange>();
  // Holds the exchange weakly, so that a handler that keeps the callback doesn't keep a cancelled
  // request alive. The reply only enters the list, even if it comes before Send() returns, so
  // callers never see a result before the next delivery.
  const auto addReply = [to = std::weak_ptr(exchange), list = arrivedReplies](WebReply reply) {
    list->push_back({to, WithResultFromStatus(std::move(reply))});
  };
  const bool hasUnsafeHeader = std::ranges::any_of(request.headers, [](const auto& header) {
    return HasLineBreak(header.first) || HasLineBreak(header.second);  // it could add another header
  });
  if (hasUnsafeHeader) {
    addReply({.result = WebResult::ConnectionError, .error = "a header contains a line break"});
  } else if (const Handler* handler = FindHandler(request.address)) {
    // The deadline stays in the list even if the handler replies in time. The timeout reply that
    // it may cause later is ignored, because the exchange has a result by then.
    if (request.timeoutSeconds > 0)
      deadlines.push_back({exchange, World::Current().GetClock().CappedRealTime() + request.timeoutSeconds});
    handler->handle(request, [addReply](int status, std::string bytes) {
      addReply({.status = status, .body = std::move(bytes)});
    });
  } else {
    // The exchange owns the transfer, so destroying the exchange also cancels the transfer.
    exchange->transfer = network.Send(request, addReply);
  }
  return exchange;
}

const WebClient::Handler* WebClient::FindHandler(std::string_view address) const {
  // If several handlers match, the one that was added first gets the request, so a specific
  // address must be added before a more general one.
  const auto found = std::ranges::find_if(handlers, [&](const Handler& handler) {
    if (!address.starts_with(handler.address)) return false;
    const std::string_view rest = address.substr(handler.address.size());
    // The match must end at a boundary: a handler for an address that ends in "/shop" also gets
    // "/shop/items" and "/shop?id=1", but not "/shopping".
    return rest.empty() || rest[0] == '/' || rest[0] == '?';
  });
  return found == handlers.end() ? nullptr : &*found;
}

void WebClient::TimeOutOverdueRequests() {
  const double now = World::Current().GetClock().CappedRealTime();
  // The condition also queues the timeout reply. It runs once for each deadline, and an overdue
  // one is erased right away, so a request times out once at most.
  std::erase_if(deadlines, [&](const Deadline& deadline) {
    if (deadline.dueAt <= now)
      arrivedReplies->push_back(
          {deadline.exchange, {.result = WebResult::ConnectionError, .error = "the request timed out"}});
    return deadline.dueAt <= now || deadline.exchange.expired();
  });
}

}  // namespace

WebRequest WebRequest::Get(std::string address, float timeoutSeconds) {
  return {.address = std::move(address), .body = {}, .headers = {}, .timeoutSeconds = timeoutSeconds};
}

WebRequest WebRequest::PostFormEncoded(std::string address, std::string_view text, float timeoutSeconds) {
  return PostText(std::move(address), PercentEncode(text), "application/x-www-form-urlencoded",
                  timeoutSeconds);
}

WebRequest WebRequest::PostText(std::string address, std::string text, std::string contentType,
                                float timeoutSeconds) {
  return {.address = std::move(address),
          .body = std::move(text),
          .headers = {{"Content-Type", std::move(contentType)}},
          .timeoutSeconds = timeoutSeconds};
}

const WebReply& WebCall::Reply() const { return m_exchange->reply; }

WebCall SendWebRequest(const WebRequest& request) { return WebCall(s_client->Send(request)); }

void SendDetachedRequest(const WebRequest& request, std::function<void(const WebReply&)> onReply) {
  auto exchange = s_client->Send(request);
  // This is early enough even if a handler has replied already, because only DeliverWebReplies()
  // calls onReply.
  exchange->onReply = std::move(onReply);
  s_client->detachedExchanges.push_back(std::move(exchange));
}

void WaitForDetachedRequests(float seconds) {
  using Time = std::chrono::steady_clock;
  const auto end = Time::now() + std::chrono::duration<float>(seconds);
  while (!s_client->detachedExchanges.empty() && Time::now() < end) {
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
    // Transfers only progress when they are polled, and no frame does that during this loop. A
    // request that an onReply sends here is waited for as well, within the same time limit.
    DeliverWebReplies();
  }
}

void AddWebHandler(std::string address, WebHandler handler) {
  s_client->handlers.push_back({std::move(address), std::move(handler)});
}

bool IsLongReplyArriving() { return s_client->network.IsLongReplyArriving(); }

void DeliverWebReplies() {
  WebClient& client = s_client.Get();
  client.network.Poll();
  // Runs after Poll() and before the list is read. A handler's reply that is already in the list
  // comes before its timeout and wins, even if the deadline has passed.
  client.TimeOutOverdueRequests();
  // Takes the replies out of the list first, because onReply may send a request whose handler
  // replies at once, which would change the list during the loop. Such a reply waits for the next
  // call.
  for (WebClient::ArrivedReply& arrival : std::exchange(*client.arrivedReplies, {})) {
    const auto exchange = arrival.exchange.lock();
    // Only the first reply counts, for example if a handler calls its callback twice.
    if (!exchange || exchange->reply.result != WebResult::InProgress) continue;
    exchange->reply = std::move(arrival.reply);
    exchange->transfer.reset();
    // The local `exchange` still keeps the object alive until onReply has returned.
    std::erase(client.detachedExchanges, exchange);
    if (exchange->onReply) CatchAndLog("web reply", [&] { exchange->onReply(exchange->reply); });
  }
}

}  // namespace Engine
