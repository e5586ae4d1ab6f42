/*
 * Checks web requests from sending to reply, against a real HTTP server on a thread of this
 * process and against handlers that answer without a network. A request starts with SendWebRequest
 * or SendDetachedRequest, and its result is normally delivered while frames run, so the tests
 * alternate between waiting and RunFrames. The local server works in real time, while the handler
 * tests count the timeout in frames of 0.02 s. A replacement for getaddrinfo makes name lookups
 * slow on demand.
 */
#include "engine/device/web.h"

#include <arpa/inet.h>
#include <dlfcn.h>
#include <httplib.h>
#include <netdb.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <chrono>
#include <future>
#include <semaphore>
#include <thread>

#include "engine/component.h"
#include "fixtures/one_world.h"

/// A slow name server for "slow.test". It replies when the test allows it, or after five seconds.
static struct {
  // One permit lets one lookup finish, so a test has to release as many as it has started,
  // including those of cancelled calls.
  std::counting_semaphore<> replyPermits{0};
  std::atomic<bool> hasTimedOut = false;
} nameServer;

/// Replaces the system's function in the whole program.
int getaddrinfo(const char* name, const char* service, const addrinfo* hints, addrinfo** found) {
  // RTLD_NEXT finds the next definition after this one, which is the system's. Calling getaddrinfo
  // by name here would recurse without end.
  static const auto lookUp = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
  // A null name is valid for getaddrinfo, so it is ruled out before the comparison.
  if (!name || name != std::string_view("slow.test")) return lookUp(name, service, hints, found);
  if (!nameServer.replyPermits.try_acquire_for(std::chrono::seconds(5))) nameServer.hasTimedOut = true;
  return lookUp("127.0.0.1", service, hints, found);
}

namespace Engine {
namespace {

// A server on a free port of this machine, with one path for each kind of delay a test needs. It
// accepts connections once the constructor returns. "/slow" and "/endless" go on until the server
// is ending or, for "/endless", the client has gone.
class LocalServer {
 public:
  LocalServer() {
    m_server.Get("/text",
                 [](const auto&, httplib::Response& reply) { reply.set_content("hello", "text/plain"); });
    m_server.Post("/echo", [](const httplib::Request& request, httplib::Response& reply) {
      reply.set_content(request.get_header_value("Content-Type") + "|" + request.get_header_value("X-Token") +
                            "|" + request.body,
                        "text/plain");
    });
    m_server.Get("/slow", [this](const auto&, httplib::Response&) {
      while (!m_isEnding) std::this_thread::yield();
    });
    // Announces ten bytes and sends one every 100 ms, so the reply takes about a second but is
    // never silent for long.
    m_server.Get("/thin", [](const auto&, httplib::Response& reply) {
      reply.set_content_provider(10, "text/plain", [](std::size_t, std::size_t, httplib::DataSink& sink) {
        std::this_thread::sleep_for(std::chrono::milliseconds(100));
        return sink.write("x", 1);
      });
    });
    m_server.Get("/late", [](const auto&, httplib::Response& reply) {
      std::this_thread::sleep_for(std::chrono::milliseconds(600));
      reply.set_content("hello", "text/plain");
    });
    m_server.Get("/endless", [this](const auto&, httplib::Response& reply) {
      reply.set_chunked_content_provider(
          "text/plain",
          [this](std::size_t, httplib::DataSink& sink) {
            isSendingEndlessly = true;
            return !m_isEnding && sink.write("x", 1);
          },
          [this](bool) { m_disconnected.set_value(); });
    });
    // Binding happens before the thread starts, so the port is known to Address as soon as the
    // constructor is done.
    m_port = m_server.bind_to_any_port("127.0.0.1");
    m_thread = std::thread([this] { m_server.listen_after_bind(); });
    while (!m_server.is_running()) std::this_thread::yield();
  }
  ~LocalServer() {
    // Must be set before stopping and joining. The handler of "/slow" loops until it sees this
    // flag, and the join would wait for it forever.
    m_isEnding = true;
    m_server.stop();
    m_thread.join();
  }
  std::string Address(std::string_view path, const std::string& host = "127.0.0.1") const {
    return "http://" + host + ":" + std::to_string(m_port) + std::string(path);
  }
  // May be called once per server, because a second get_future on the same promise throws.
  bool WaitUntilDisconnected() {
    return m_disconnected.get_future().wait_for(std::chrono::seconds(10)) == std::future_status::ready;
  }
  std::atomic<bool> isSendingEndlessly = false;

 private:
  std::promise<void> m_disconnected;
  httplib::Server m_server;
  std::atomic<bool> m_isEnding = false;
  int m_port;
  std::thread m_thread;
};

class Web : public OneWorld {
 protected:
  /// Runs frames until the reply has arrived. Fails after ten seconds.
  const WebReply& Await(const WebCall& call) {
    // The limit is in real time because the server's delays are real, however quickly the frames
    // run.
    const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(10);
    while (call.IsRunning() && std::chrono::steady_clock::now() < end) RunFrames();
    EXPECT_FALSE(call.IsRunning());
    return call.Reply();
  }
};

TEST_F(Web, DistinguishesProtocolAndConnectionErrors) {
  const LocalServer server;
  const WebCall text = SendWebRequest(WebRequest::Get(server.Address("/text")));
  EXPECT_TRUE(text.IsRunning()) << "the request must not end during the call";
  EXPECT_EQ(Await(text).result, WebResult::Success);
  EXPECT_EQ(text.Reply().body, "hello");

  const WebCall missing = SendWebRequest(WebRequest::Get(server.Address("/missing")));
  EXPECT_EQ(Await(missing).result, WebResult::HttpStatusError);
  EXPECT_EQ(missing.Reply().status, 404);
  EXPECT_EQ(missing.Reply().error, "HTTP status 404");

  // Four causes lead to the same result: no reply within 0.05 s, a port where nothing should
  // listen, a scheme other than HTTP, and an empty address.
  for (const std::string& address : {server.Address("/slow"), std::string("http://127.0.0.1:1/"),
                                     std::string("file:///etc/hostname"), std::string("")}) {
    const WebCall call = SendWebRequest(WebRequest::Get(address, 0.05f));
    EXPECT_EQ(Await(call).result, WebResult::ConnectionError) << address;
    EXPECT_NE(call.Reply().error, "");
    EXPECT_EQ(call.Reply().body, "");
  }
}

TEST_F(Web, SlowDownloadsDoNotTimeOut) {
  const LocalServer server;
  EXPECT_EQ(Await(SendWebRequest(WebRequest::Get(server.Address("/late"), 2))).body, "hello");
  EXPECT_FALSE(IsLongReplyArriving()) << "the server is slow, not the connection";
  // The whole reply takes about 1 s, longer than the timeout of 0.7 s, but the gaps are just 0.1
  // s. Data that keeps arriving must keep the request alive.
  const WebCall call = SendWebRequest(WebRequest::Get(server.Address("/thin"), 0.7f));
  EXPECT_EQ(Await(call).body, std::string(10, 'x')) << call.Reply().error;
  EXPECT_EQ(call.Reply().serverAddress, "127.0.0.1");
  EXPECT_TRUE(IsLongReplyArriving());
}

/// The server's queue stays full, so the request can't connect and must time out.
TEST_F(Web, TimesOutIfNoConnectionIsMade) {
  sockaddr_in here{
      .sin_family = AF_INET, .sin_port = 0, .sin_addr = {htonl(INADDR_LOOPBACK)}, .sin_zero = {}};
  socklen_t size = sizeof here;
  std::array<int, 4> sockets{};
  // Non-blocking sockets let the connect calls below return at once, even when the queue has no
  // room.
  for (int& each : sockets) each = socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK, 0);
  bind(sockets[0], reinterpret_cast<const sockaddr*>(&here), size);
  listen(sockets[0], 0);
  // Port 0 let the system choose a port, and this reads back which one it was.
  getsockname(sockets[0], reinterpret_cast<sockaddr*>(&here), &size);
  // Nothing ever accepts these three connections, so they fill the queue, which listen was asked
  // to keep as short as possible.
  for (std::size_t i = 1; i < sockets.size(); ++i)
    connect(sockets[i], reinterpret_cast<const sockaddr*>(&here), size);
  const std::string address = "http://127.0.0.1:" + std::to_string(ntohs(here.sin_port));
  EXPECT_EQ(Await(SendWebRequest(WebRequest::Get(address, 0.1f))).error, "the request timed out");
  for (const int each : sockets) close(each);
}

TEST_F(Web, NameLookupsDoNotBlock) {
  const LocalServer server;
  const std::string address = server.Address("/text", "slow.test");
  {
    // Destroyed at the end of this block while its lookup is still waiting. That lookup must not
    // hold up the next request.
    const WebCall dropped = SendWebRequest(WebRequest::Get(address));
  }
  const WebCall call = SendWebRequest(WebRequest::Get(address));
  RunFrames(10);
  EXPECT_TRUE(call.IsRunning());
  EXPECT_FALSE(nameServer.hasTimedOut) << "no frame should wait for the name server";
  // One permit is for the lookup of the dropped call and one for the current call.
  nameServer.replyPermits.release(2);
  EXPECT_EQ(Await(call).body, "hello") << call.Reply().error;
}

/// The game pauses for longer than the timeout, as in a minimised window. The reply arrives shortly
/// afterwards, and must still be accepted.
TEST_F(Web, PausesDoNotCountTowardsTheTimeout) {
  const LocalServer server;
  const WebCall call = SendWebRequest(WebRequest::Get(server.Address("/late"), 0.5f));
  // No frame runs for 550 ms, which exceeds the timeout of 500 ms, and the server replies after
  // 600 ms. If the pause counted in full, the first frame afterwards would end the request.
  std::this_thread::sleep_for(std::chrono::milliseconds(550));
  EXPECT_EQ(Await(call).body, "hello") << call.Reply().error;
}

TEST_F(Web, PostsFormsAndTexts) {
  const LocalServer server;
  const WebCall form = SendWebRequest(WebRequest::PostFormEncoded(server.Address("/echo"), R"({"a b":1})"));
  // The gap between the two bars is the X-Token header, which this request doesn't have. The whole
  // text is percent-encoded, including its braces and quotes.
  EXPECT_EQ(Await(form).body, "application/x-www-form-urlencoded||%7B%22a%20b%22%3A1%7D");

  const std::string longText(100'000, 'x');
  WebRequest request = WebRequest::PostText(server.Address("/echo"), longText, "application/json");
  request.headers.emplace_back("X-Token", "t");
  EXPECT_EQ(Await(SendWebRequest(request)).body, "application/json|t|" + longText);

  // A line break ends a header in HTTP, so this value would smuggle in a second one. The request
  // must fail instead of being sent.
  request.headers.back().second = "t\r\nX-Other: 1";
  EXPECT_EQ(Await(SendWebRequest(request)).result, WebResult::ConnectionError)
      << "a value must not be able to add another header";
}

TEST_F(Web, HandlersAnswerRequestsWithinTheProcess) {
  std::vector<std::string> asked;
  WebReplyCallback later;
  AddWebHandler("http://services", [&](const WebRequest& request, WebReplyCallback reply) {
    asked.push_back(request.address);
    if (request.address.ends_with("/later"))
      later = std::move(reply);
    else
      reply(200, "now");
  });
  const WebCall now = SendWebRequest(WebRequest::Get("http://services/now"));
  EXPECT_TRUE(now.IsRunning()) << "the request must not end during the call";
  RunFrames();
  EXPECT_EQ(now.Reply().body, "now");

  const WebCall call = SendWebRequest(WebRequest::Get("http://services/later", 1));
  RunFrames(3);
  EXPECT_TRUE(call.IsRunning());
  // A handler reports a failed connection with status 0.
  later(0, "");
  RunFrames();
  EXPECT_EQ(call.Reply().result, WebResult::ConnectionError);

  const WebCall lost = SendWebRequest(WebRequest::Get("http://services/later", 1));
  // 49 frames are 0.98 s, just under the timeout of 1 s, and two more make 1.02 s.
  RunFrames(49);
  EXPECT_TRUE(lost.IsRunning());
  RunFrames(2);
  EXPECT_EQ(lost.Reply().result, WebResult::ConnectionError) << "the timeout should apply here too";
  later(200, "too late");
  RunFrames();
  EXPECT_EQ(lost.Reply().result, WebResult::ConnectionError) << "a late reply must not change the result";

  EXPECT_EQ(Await(SendWebRequest(WebRequest::Get("http://services.invalid/", 5))).result,
            WebResult::ConnectionError);
  // The three are "/now" and "/later" twice. The request to services.invalid must not be among
  // them.
  EXPECT_EQ(asked.size(), 3u) << "another host that begins with the same letters must not match";
}

struct RequestingComponent : Component {
  std::string replies;
  // The address is taken by value because the routine goes on after its caller's expression has
  // ended, when a reference to a temporary would dangle. The call is a local of the routine, so it
  // stays alive during the wait.
  Routine SendRequest(std::string address) {
    const WebCall call = SendWebRequest(WebRequest::Get(address));
    co_await call;
    replies = call.Reply().body;
  }
};

TEST_F(Web, RoutinesAndCallbacksReceiveReplies) {
  int replies = 0;
  std::vector<WebReplyCallback> waiting;
  AddWebHandler("http://services",
                [&](const WebRequest&, WebReplyCallback reply) { waiting.push_back(std::move(reply)); });
  RequestingComponent& requester = NewObject("asker").Add<RequestingComponent>();
  requester.StartRoutine(requester.SendRequest("http://services/a"));
  SendDetachedRequest(WebRequest::Get("http://services/b"), [&](const WebReply& reply) {
    replies += reply.status;
    SendDetachedRequest(WebRequest::Get("http://services/c"));  // a callback may send another request
    throw std::runtime_error("boom");
  });
  // The list is emptied before the replies are given, so a request sent by a callback can't
  // disturb this loop. What it holds afterwards is that new request alone.
  for (const WebReplyCallback& reply : std::exchange(waiting, {})) reply(200, "a");
  RunFrames();
  EXPECT_EQ(requester.replies, "a");
  EXPECT_EQ(replies, 200);
  EXPECT_EQ(waiting.size(), 1u);
  // The exception from the callback is caught and recorded, and the routine's reply still arrives.
  EXPECT_EQ(std::exchange(errors, {}), std::vector<std::string>{"web reply: boom"});
}

TEST_F(Web, CompletesPendingRequestsAtExit) {
  const LocalServer server;
  std::string received;
  SendDetachedRequest(WebRequest::PostText(server.Address("/echo"), "last words", "text/plain"),
                      [&](const WebReply& reply) { received = reply.body; });
  // No frames run here, so the wait itself has to finish the request and call the callback.
  WaitForDetachedRequests(10);
  EXPECT_EQ(received, "text/plain||last words");
  SendDetachedRequest(WebRequest::Get(server.Address("/slow")));
  WaitForDetachedRequests(0.01f);  // must return although the server hasn't replied
}

TEST_F(Web, DestroyingACallCancelsIt) {
  LocalServer server;
  {
    const WebCall dropped = SendWebRequest(WebRequest::Get(server.Address("/endless")));
    while (!server.isSendingEndlessly) RunFrames();
  }
  // The server isn't ending yet, so the endless reply can stop only because writing to the closed
  // connection fails.
  EXPECT_TRUE(server.WaitUntilDisconnected());
}

}  // namespace
}  // namespace Engine
