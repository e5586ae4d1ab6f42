#include "engine/routine.h"

#include "fixtures/one_world.h"

namespace Engine {
namespace {

std::string s_trace;

/// A local object of the routines below. Appends its name to `s_trace` when it is destroyed.
struct TracedDestructor {
  explicit TracedDestructor(const char* text, std::function<void()> action = {})
      : name(text), onDestroyed(std::move(action)) {}
  TracedDestructor(const TracedDestructor&) = delete;
  ~TracedDestructor() {
    s_trace += name;
    if (onDestroyed) onDestroyed();
  }
  const char* name;
  std::function<void()> onDestroyed;
};

struct Host : Component {
  RoutineHandle slot;
  int count = 0;
};

class Routines : public OneWorld {
 protected:
  Routines() { s_trace.clear(); }
  RoutineHandle ClearTraceAndStart(Routine routine) {
    s_trace.clear();
    return host->StartRoutine(std::move(routine), host->slot);
  }
  Ref<Host> host = &NewObject("host").Add<Host>();
};

Routine Simple(Ref<Host> host) {
  const TracedDestructor cleanup("~");
  host->count = 1;
  co_await NextFrame{};
  host->count = 2;
  co_await Seconds{0.05f};
  host->count = 3;
}

TEST_F(Routines, RunsUpToEachWait) {
  const RoutineHandle handle = ClearTraceAndStart(Simple(host));
  EXPECT_EQ(host->count, 1) << "the first part should run during the call";
  RunFrames();
  EXPECT_EQ(host->count, 2);
  RunFrames(2);
  EXPECT_EQ(host->count, 2);
  RunFrames();
  EXPECT_EQ(host->count, 3);
  EXPECT_EQ(s_trace, "~");
  EXPECT_FALSE(handle.IsRunning());
  handle.Stop();  // no effect, because the routine has already ended
}

Routine Child(int depth) {
  const TracedDestructor cleanup("c");
  if (depth) co_await Child(depth - 1);
  co_await NextFrame{};
}
Routine Parent() {
  const TracedDestructor cleanup("p");
  co_await Child(2);
  s_trace += "!";
}

TEST_F(Routines, StoppingDestroysNestedRoutines) {
  ClearTraceAndStart(Parent());
  RunFrames(1);
  EXPECT_EQ(s_trace, "c");
  host->slot.Stop();
  EXPECT_EQ(s_trace, "cccp");
  ClearTraceAndStart(Parent());
  RunFrames(3);
  EXPECT_EQ(s_trace, "ccc!p");
}

Routine Throws() {
  co_await NextFrame{};
  throw std::runtime_error("boom");
}
Routine Catches() {
  try {
    co_await Throws();
  } catch (const std::exception& e) {
    s_trace += e.what();
  }
  co_await NextFrame{};
  s_trace += " on";
}
Routine DoesNotCatch() {
  co_await Throws();
  s_trace += "never";
}

TEST_F(Routines, ExceptionsReachTheCallerOrTheLog) {
  ClearTraceAndStart(Catches());
  RunFrames(2);
  EXPECT_EQ(s_trace, "boom on");
  ClearTraceAndStart(DoesNotCatch());
  RunFrames(2);
  EXPECT_EQ(s_trace, "");
  EXPECT_EQ(std::exchange(errors, {}), std::vector<std::string>{"routine: boom"});
}

Routine StopsItself(Ref<Host> host) {
  const TracedDestructor cleanup("s");
  co_await NextFrame{};
  host->slot.Stop();
  s_trace += "after";
  co_await Child(0);
  s_trace += "never";
}
Routine ReplacesItself(Ref<Host> host, int left) {
  const TracedDestructor cleanup("r");
  if (left) {
    host->StartRoutine(ReplacesItself(host, left - 1), host->slot);
    s_trace += "w";
    co_await NextFrame{};
    s_trace += "never";
  }
  co_await NextFrame{};
  s_trace += "last";
}
Routine StoppedByItsOwnCondition(Ref<Host> host) {
  const TracedDestructor cleanup("u");
  co_await Until{[host, heap = std::string(100, 'x')] {
    host->slot.Stop();
    return heap[99] != 'x';
  }};
  s_trace += "never";
}
Routine DestroysItsHost(Ref<Host> host) {
  const TracedDestructor cleanup("k");
  co_await NextFrame{};
  Destroy(&host->Object());
  s_trace += host ? "readable" : "gone";
  co_await EndOfFrame{};
  s_trace += "never";
}
Routine DeactivatesItsHost(Ref<Host> host) {
  const TracedDestructor cleanup("d");
  co_await NextFrame{};
  host->Object().SetActive(false);
  s_trace += "off";
  co_await NextFrame{};
  s_trace += "never";
}

TEST_F(Routines, CanStopThemselvesOrTheirHost) {
  struct Case {
    const char* name;
    std::function<Routine()> make;
    const char* trace;
  };
  const Case cases[] = {
      {"stops itself", [&] { return StopsItself(host); }, "afters"},
      {"replaces itself in its first part", [&] { return ReplacesItself(host, 2); }, "wrwrlastr"},
      {"its own condition stops it", [&] { return StoppedByItsOwnCondition(host); }, "u"},
      {"deactivates its host", [&] { return DeactivatesItsHost(host); }, "offd"},
      {"destroys its host", [&] { return DestroysItsHost(host); }, "readablek"},
  };
  for (const Case& one : cases) {
    host->Object().SetActive(true);
    ClearTraceAndStart(one.make());
    RunFrames(4);
    EXPECT_EQ(s_trace, one.trace) << one.name;
  }
  EXPECT_FALSE(host);
}

Routine WaitsFor(RoutineHandle other) {
  const TracedDestructor cleanup("w");
  co_await other;
  s_trace += "went";
}
Routine Idle() {
  while (true) co_await NextFrame{};
}

TEST_F(Routines, CanWaitForOtherRoutines) {
  Host& other = NewObject("other").Add<Host>();
  ClearTraceAndStart(WaitsFor(other.StartRoutine(Child(1))));
  RunFrames(2);
  EXPECT_EQ(s_trace, "ccwentw")
      << "a waiting routine should continue in the frame in which the other one ends";

  const RoutineHandle idle = other.StartRoutine(Idle());
  ClearTraceAndStart(WaitsFor(idle));
  idle.Stop();
  EXPECT_EQ(s_trace, "w") << "a routine that waits for a stopped one should end too";
}

Routine WaitsForSceneLoad(std::shared_ptr<SceneLoad> load) {
  co_await load;
  s_trace += World::Current().GetStage().SceneName();
}

TEST_F(Routines, WaitForASceneLoad) {
  AddTemplate("scenes/Next", "<Object/>");
  host->Object().KeepAcrossScenes();
  const auto load = world.GetStage().LoadSceneInBackground("Next", false);
  ClearTraceAndStart(WaitsForSceneLoad(load));
  RunFrames(3);
  EXPECT_EQ(s_trace, "");
  load->canOpen = true;
  RunFrames(2);
  EXPECT_EQ(s_trace, "Next");
}

TEST_F(Routines, NeedAnActiveHost) {
  host->SetEnabled(false);
  EXPECT_FALSE(host->StartRoutine(Idle()).IsRunning());
  host->SetEnabled(true);
  const RoutineHandle idle = host->StartRoutine(Idle());
  host->SetEnabled(false);
  EXPECT_TRUE(idle.IsRunning()) << "disabling the component must not stop running routines";
  host->Object().SetActive(false);
  EXPECT_FALSE(idle.IsRunning());
}

Routine EndsAtOnce() { co_return; }
Routine Loops(int count) {
  for (int i = 0; i < count; ++i) co_await EndsAtOnce();
  s_trace += "done";
}
TEST_F(Routines, NestedCallsDoNotGrowTheStack) {
#if !defined(__clang__) && !defined(__OPTIMIZE__)
  GTEST_SKIP() << "g++ only guarantees this in optimised builds";
#endif
  ClearTraceAndStart(Loops(1'000'000));
  EXPECT_EQ(s_trace, "done");
}

TEST_F(Routines, DelayedCallsEndWithTheirOwner) {
  CallAfter(host.Get(), 0.06f, [] { s_trace += "b"; });
  CallAfter(host.Get(), 0.04f, [] { s_trace += "a"; });
  CallAfterFrame(host.Get(), [] { s_trace += "0"; });
  RunFrames(3);
  EXPECT_EQ(s_trace, "0ab");
  CallAfter(host.Get(), 0.04f, [] { s_trace += "never"; });
  Destroy(&host->Object());
  RunFrames(3);
  EXPECT_EQ(s_trace, "0ab");
}

}  // namespace
}  // namespace Engine
