#include "player/lobby/event_mode_checker.h"

#include <algorithm>

#include "engine/device/web.h"
#include "engine/json.h"
#include "engine/log.h"
#include "engine/world.h"
#include "rules/constants/online.h"
#include "rules/global_common.h"
#include "rules/time_helper.h"

namespace Viza {

constexpr int kMaxTries = 6;

static PerWorld<EventModeChecker::State> s_state(EventModeChecker::State::Failed);
static PerWorld<std::optional<EventMode>> s_eventMode;

static const PrivateMirrorMode* PrivateMirror() {
  const EventMode* mode = EventModeChecker::CurrentMode();
  return mode && mode->privateMirror ? &*mode->privateMirror : nullptr;
}

EventModeChecker::State EventModeChecker::CurrentState() { return s_state; }
void EventModeChecker::GoToNext() { s_state = State::Checked; }
const EventMode* EventModeChecker::CurrentMode() { return *s_eventMode ? &**s_eventMode : nullptr; }

void EventModeChecker::SetModeForPreview(EventMode mode) { s_eventMode = std::move(mode); }

bool EventModeChecker::IsPrivateMirrorActivated() {
  const PrivateMirrorMode* mirror = PrivateMirror();
  const int now = TimeHelper::NowTimestamp();
  return mirror && mirror->activatedAt <= now && now <= mirror->expiredAt;
}
std::string EventModeChecker::LinkUrl() { return PrivateMirror() ? PrivateMirror()->linkUrl : std::string(); }
float EventModeChecker::MessageInterval() { return PrivateMirror() ? PrivateMirror()->messageInterval : 1; }
std::vector<std::string> EventModeChecker::Messages() {
  return PrivateMirror() ? PrivateMirror()->messages : std::vector<std::string>();
}
bool EventModeChecker::IsManager(std::string_view playerId) {
  return PrivateMirror() && std::ranges::count(PrivateMirror()->managerUids, playerId) > 0;
}

static EventMode ParseEventMode(const std::string& json) {
  Log("[event_mode] s3 json mode: " + json);
  std::string problem;
  if (auto mode = ReadJson<EventMode>(json, &problem)) return std::move(*mode);
  LogWarning("[event_mode] " + problem);
  return {.privateMirror = PrivateMirrorMode()};
}

/// Resets the state if the check is aborted by the end of its scene. Otherwise the next scene couldn't check
/// again.
struct CheckStateGuard {
  ~CheckStateGuard() {
    if (!hasReply) s_state = EventModeChecker::State::Failed;
  }
  bool hasReply = false;
};

Routine EventModeChecker::Check(bool hardCheck) {
  if (s_state == State::Checking) {
    co_await Seconds{0.1f};
    co_return;
  }
  s_state = State::Checking;
  CheckStateGuard end;
  const WebCall call = SendWebRequest(WebRequest::Get(*GlobalCommon::s3Endpoint + "/mode/mode",
                                                      static_cast<float>(Constants::sendWebRequestTimeout)));
  co_await call;
  end.hasReply = true;
  if (!call.Reply().IsError()) {
    s_eventMode = ParseEventMode(call.Reply().body);
    s_state = State::Checked;
  } else if (!hardCheck) {
    s_state = State::Checked;
  } else {
    // After too many failures of the same checker, the state stays at Checking, so that no further requests
    // are sent.
    s_state = tryCount++ < kMaxTries ? State::Failed : State::Checking;
    LogWarning("[event_mode] " + call.Reply().error);
    co_await Seconds{0.5f};
  }
}

}  // namespace Viza
