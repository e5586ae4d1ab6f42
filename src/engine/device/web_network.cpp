#include "engine/device/web_network.h"

#include <curl/curl.h>

#include <algorithm>
#include <chrono>
#include <optional>
#include <utility>

#include "engine/device/host_resolver.h"

namespace Engine {

/// The clock for timeouts. It counts 0.1 s at most between two polls: during a longer pause, a reply may have
/// arrived that hasn't been read yet.
struct TimeoutClock {
  using Clock = std::chrono::steady_clock;
  using Moment = Clock::duration;

  void Update() {
    constexpr Moment kMaxStep = std::chrono::milliseconds(100);
    const Clock::time_point last = std::exchange(m_updatedAt, Clock::now());
    now += std::min(m_updatedAt - last, kMaxStep);
  }
  Moment now{};
  std::optional<Moment> longReplyDataAt;  // when data of a long reply last arrived

 private:
  Clock::time_point m_updatedAt = Clock::now();
};

namespace {

std::shared_ptr<void> CreateMultiHandle() {
  [[maybe_unused]] static const CURLcode isReady = curl_global_init(CURL_GLOBAL_DEFAULT);
  return {curl_multi_init(), [](void* multi) { curl_multi_cleanup(multi); }};
}

/// Returns a part of a web address, as the library parses it.
std::string UrlPart(const std::string& address, CURLUPart part) {
  const std::unique_ptr<CURLU, void (*)(CURLU*)> url(curl_url(), curl_url_cleanup);
  char* text = nullptr;
  curl_url_set(url.get(), CURLUPART_URL, address.c_str(), 0);
  curl_url_get(url.get(), part, &text, CURLU_DEFAULT_PORT | CURLU_PUNYCODE);
  const std::string found = text ? text : "";
  curl_free(text);
  return found;
}

bool IsNumericAddress(const std::string& host) {
  return host.starts_with('[') || host.find_first_not_of("0123456789.") == std::string::npos;
}

}  // namespace

struct WebTransfer : std::enable_shared_from_this<WebTransfer> {
  WebTransfer(std::shared_ptr<void> sharedMultiHandle, std::function<void(WebReply)> replyCallback,
              std::shared_ptr<TimeoutClock> clock)
      : multiHandle(std::move(sharedMultiHandle)),
        onReply(std::move(replyCallback)),
        timeoutClock(std::move(clock)) {}
  WebTransfer(const WebTransfer&) = delete;
  ~WebTransfer() {
    curl_multi_remove_handle(multiHandle.get(), easyHandle);
    curl_easy_cleanup(easyHandle);
    curl_slist_free_all(headers);
    curl_slist_free_all(resolvedHosts);
  }

  void SetUp(const WebRequest& request) {
    for (const auto& [name, value] : request.headers) AddHeader(name + ": " + value);
    // Removes the header "Expect". With it, the library would wait for the server's permission before it
    // sends a long body.
    AddHeader("Expect:");
    const auto set = [this](CURLoption option, auto value) { curl_easy_setopt(easyHandle, option, value); };
    set(CURLOPT_PRIVATE, this);
    set(CURLOPT_URL, request.address.c_str());
    set(CURLOPT_PROTOCOLS_STR, "http,https");
    set(CURLOPT_HTTPHEADER, headers);
    set(CURLOPT_NOSIGNAL, 1L);
    set(CURLOPT_NOPROXY, "*");  // the game needs a direct connection to the server anyway, for UDP
    if (const std::string name = UrlPart(request.address, CURLUPART_HOST); !IsNumericAddress(name)) {
      host = name;
      port = UrlPart(request.address, CURLUPART_PORT);
    }
    // In seconds. If the host has several addresses, the library tries the next one after half of this time
    // at most. If none has replied in time, Poll() starts again, until the request's own timeout.
    set(CURLOPT_CONNECTTIMEOUT, 4L);
    timeout = std::chrono::duration<float>(request.timeoutSeconds);
    // If a reused connection breaks, the library repeats the request on its own, which could make a purchase
    // twice.
    set(CURLOPT_FRESH_CONNECT, 1L);
    set(CURLOPT_FORBID_REUSE, 1L);
    if (request.body) {
      set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(request.body->size()));
      set(CURLOPT_COPYPOSTFIELDS, request.body->data());
    }
    const auto receive = [](char* data, std::size_t, std::size_t size, void* into) {
      static_cast<std::string*>(into)->append(data, size);
      return size;
    };
    set(CURLOPT_WRITEFUNCTION, +receive);
    set(CURLOPT_WRITEDATA, &bytes);
  }

  /// Starts the transfer, or reports a failure to `onReply`. Returns false if it has done neither, because
  /// the host's address is still being looked up.
  bool TryStart() {
    if (addresses.valid()) {
      if (!IsLookupDone(addresses)) return false;
      if (addresses.get().empty()) {
        ReportFailure("unknown host");
        return true;
      }
      if (!resolvedHosts) lastProgressAt = timeoutClock->now;
      curl_slist_free_all(resolvedHosts);
      const std::string first = lastReplyingAddress.empty() ? "" : lastReplyingAddress + ",";
      resolvedHosts = curl_slist_append(nullptr, (host + ":" + port + ":" + first + addresses.get()).c_str());
      curl_easy_setopt(easyHandle, CURLOPT_RESOLVE, resolvedHosts);
    }
    curl_multi_add_handle(multiHandle.get(), easyHandle);
    return true;
  }
  void ReportFailure(const char* error) const {
    onReply({.result = WebResult::ConnectionError, .error = error});
  }

  /// Ends the transfer with a failure if there was no progress for too long. Returns whether it did. Reads
  /// the progress itself, because some versions of the library don't call the progress callback while they
  /// connect.
  bool TimeOutIfOverdue() {
    constexpr std::chrono::milliseconds kMinLongReplyTime{500};
    const TimeoutClock::Moment now = timeoutClock->now;
    curl_off_t received = 0, sent = 0;
    curl_easy_getinfo(easyHandle, CURLINFO_SIZE_DOWNLOAD_T, &received);
    curl_easy_getinfo(easyHandle, CURLINFO_SIZE_UPLOAD_T, &sent);
    if (received != receivedBytes || sent != sentBytes) lastProgressAt = now;
    // The first data doesn't set longReplyDataAt, because a short reply that is merely late arrives all at
    // once.
    const bool hasReceivedMore = receivedBytes > 0 && received > receivedBytes;
    if (hasReceivedMore && now - beganAt > kMinLongReplyTime) timeoutClock->longReplyDataAt = now;
    receivedBytes = received;
    sentBytes = sent;
    if (timeout.count() <= 0 || now - lastProgressAt <= timeout) return false;
    curl_multi_remove_handle(multiHandle.get(), easyHandle);
    ReportFailure("the request timed out");
    return true;
  }

  void AddHeader(const std::string& line) { headers = curl_slist_append(headers, line.c_str()); }

  WebReply TakeReply(CURLcode code) {
    long status = 0;
    curl_easy_getinfo(easyHandle, CURLINFO_RESPONSE_CODE, &status);
    WebReply reply{.status = static_cast<int>(status), .body = std::move(bytes)};
    const char* serverAddress = nullptr;
    if (curl_easy_getinfo(easyHandle, CURLINFO_PRIMARY_IP, &serverAddress) == CURLE_OK && serverAddress)
      reply.serverAddress = serverAddress;
    if (code == CURLE_OK) return reply;
    reply.result = code == CURLE_WEIRD_SERVER_REPLY ? WebResult::InvalidReply : WebResult::ConnectionError;
    reply.error = curl_easy_strerror(code);
    return reply;
  }

  std::shared_ptr<void> multiHandle;  // shared, as requests may outlive the WebNetwork
  CURL* easyHandle = curl_easy_init();
  curl_slist *headers = nullptr, *resolvedHosts = nullptr;
  std::string bytes;
  std::function<void(WebReply)> onReply;

  std::string host, port;  // empty if the address is numeric
  HostResolver::Addresses addresses;
  std::string lastReplyingAddress;  // the address that replied last; others may be silent

  std::shared_ptr<TimeoutClock> timeoutClock;
  const TimeoutClock::Moment beganAt = timeoutClock->now;
  TimeoutClock::Moment lastProgressAt = beganAt;
  curl_off_t receivedBytes = 0, sentBytes = 0;
  std::chrono::duration<float> timeout{};
};

/// Calls the library `turns` times. Sending a request or receiving its reply takes several calls, and with
/// one call per frame it would take longer.
static void AdvanceTransfers(CURLM* connections, int turns) {
  int running = 0;
  for (int i = 0; i < turns; ++i) curl_multi_perform(connections, &running);
}

std::shared_ptr<void> WebNetwork::Send(const WebRequest& request, std::function<void(WebReply)> onReply) {
  if (!m_multiHandle) {
    m_multiHandle = CreateMultiHandle();
    m_timeoutClock = std::make_shared<TimeoutClock>();
  }
  auto transfer = std::make_shared<WebTransfer>(m_multiHandle, std::move(onReply), m_timeoutClock);
  transfer->SetUp(request);
  m_transfers.push_back(transfer);
  StartTransfer(transfer);
  AdvanceTransfers(m_multiHandle.get(), 2);
  return transfer;
}

void WebNetwork::StartTransfer(const std::shared_ptr<WebTransfer>& transfer) {
  if (!transfer->host.empty()) {
    transfer->addresses = m_hostResolver.Resolve(transfer->host);
    transfer->lastReplyingAddress = m_lastReplyingAddresses[transfer->host];
  }
  if (!transfer->TryStart()) m_transfersAwaitingLookup.push_back(transfer);
}

bool WebNetwork::IsLongReplyArriving() const {
  return m_timeoutClock && m_timeoutClock->longReplyDataAt &&
         m_timeoutClock->now - *m_timeoutClock->longReplyDataAt < std::chrono::seconds(5);
}

void WebNetwork::Poll() {
  if (!m_multiHandle) return;
  m_timeoutClock->Update();
  std::erase_if(m_transfersAwaitingLookup, [](const std::weak_ptr<WebTransfer>& waiting) {
    const auto transfer = waiting.lock();
    return !transfer || transfer->TryStart();
  });
  AdvanceTransfers(m_multiHandle.get(), 3);
  std::erase_if(m_transfers, [](const std::weak_ptr<WebTransfer>& running) {
    const auto transfer = running.lock();
    return !transfer || transfer->TimeOutIfOverdue();
  });
  int remainingMessages = 0;
  while (const CURLMsg* message = curl_multi_info_read(m_multiHandle.get(), &remainingMessages)) {
    if (message->msg != CURLMSG_DONE) continue;
    const CURLcode result = message->data.result;
    WebTransfer* transfer = nullptr;
    curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &transfer);
    if (result == CURLE_OPERATION_TIMEDOUT) {  // the transfer hasn't connected, so nothing was sent
      curl_multi_remove_handle(m_multiHandle.get(), transfer->easyHandle);
      StartTransfer(transfer->shared_from_this());
    } else {
      WebReply reply = transfer->TakeReply(result);
      if (reply.status != 0) m_lastReplyingAddresses[transfer->host] = reply.serverAddress;
      transfer->onReply(std::move(reply));
    }
  }
}

}  // namespace Engine
