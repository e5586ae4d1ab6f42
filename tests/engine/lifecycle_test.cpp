#include "fixtures/one_world.h"

namespace Engine {
namespace {

struct IPinger {
  virtual int Ping() = 0;

 protected:
  ~IPinger() = default;
};

struct CallRecorder : Component, IPinger {
  static inline std::string s_log;
  std::function<void(std::string_view)> onCall;

  void RecordCall(std::string_view what) {
    s_log += Object().name + std::string(what) + " ";
    if (onCall) onCall(what);
  }
  void OnCreated() override { RecordCall("C"); }
  void OnEnabled() override { RecordCall("E"); }
  void OnStarted() override { RecordCall("S"); }
  void OnFrame() override { RecordCall("f"); }
  void OnDisabled() override { RecordCall("D"); }
  void OnDestroyed() override { RecordCall("X"); }
  int Ping() override { return 7; }
};

class Lifecycle : public OneWorld {
 protected:
  Lifecycle() { CallRecorder::s_log.clear(); }
  std::string TakeLog() { return std::exchange(CallRecorder::s_log, {}); }
};

TEST_F(Lifecycle, TreeIsCreatedThenEnabledParentsFirst) {
  SceneObject& a = NewObject("a");
  a.SetActive(false);
  a.Add<CallRecorder>();
  SceneObject& b = a.AddChild("b");
  b.Add<CallRecorder>();
  b.AddChild("c").Add<CallRecorder>();
  a.AddChild("d").Add<CallRecorder>();
  EXPECT_EQ(TakeLog(), "") << "components of an inactive object must not be created yet";

  a.SetActive(true);
  EXPECT_EQ(TakeLog(), "aC bC cC dC aE bE cE dE ");
  RunFrames();
  EXPECT_EQ(TakeLog(), "aS bS cS dS af bf cf df ");
  a.SetActive(false);
  a.SetActive(true);
  RunFrames();
  EXPECT_EQ(TakeLog(), "aD bD cD dD aE bE cE dE af bf cf df ")
      << "components must only be created and started once";
}

TEST_F(Lifecycle, DestroyedObjectsStayValidUntilTheFrameEnds) {
  SceneObject& object = NewObject("a");
  Ref<CallRecorder> recorder = &object.Add<CallRecorder>();
  Ref<IPinger> face = object.Get<IPinger>();
  object.AddChild("b").Add<CallRecorder>();
  recorder->onCall = [&](std::string_view what) {
    if (what != "f") return;
    Destroy(&object);
    Destroy(&object);
    EXPECT_TRUE(recorder && face && face->Ping() == 7);
  };
  RunFrames();
  EXPECT_EQ(TakeLog(), "aC aE bC bE aS bS af aD bD aX bX ")
      << "the child must not get a frame call after its parent is destroyed";
  EXPECT_FALSE(recorder || face);
  EXPECT_EQ(face, nullptr);
}

TEST_F(Lifecycle, HooksMayChangeTheTree) {
  SceneObject& p = NewObject("p");
  p.SetActive(false);
  CallRecorder& first = p.Add<CallRecorder>();
  SceneObject& q = p.AddChild("q");
  q.Add<CallRecorder>();
  first.onCall = [&](std::string_view what) {
    if (what == "C") q.SetActive(false);
    if (what == "E") {
      p.AddChild("new").Add<CallRecorder>();
      Destroy(&p);
    }
  };
  p.SetActive(true);
  EXPECT_EQ(TakeLog(), "pC pE newC newE ");
  RunFrames(2);
  EXPECT_EQ(TakeLog(), "pD newD pX newX ");
}

TEST_F(Lifecycle, OnDestroyedMayChangeTheObjectTree) {
  SceneObject &x = NewObject("x"), &y = NewObject("y"), &keep = x.AddChild("keep");
  CallRecorder& dying = x.Add<CallRecorder>();
  y.Add<CallRecorder>();
  keep.Add<CallRecorder>();
  dying.onCall = [&](std::string_view what) {
    if (what != "X") return;
    Destroy(&y);
    x.SetActive(true);
    x.AddChild("late").Add<CallRecorder>();
    keep.SetParent(nullptr);
    throw std::runtime_error("test exception: the other calls should still run");
  };
  RunFrames();
  TakeLog();
  Destroy(&x);
  RunFrames();
  EXPECT_EQ(TakeLog(), "yf xD keepD xX keepE yD yX ");
  EXPECT_EQ(keep.Parent(), &world.GetStage().ActiveScene());
  EXPECT_EQ(std::exchange(errors, {}).size(), 1u);
}

TEST_F(Lifecycle, WorldDestroysObjectsCreatedDuringItsEnd) {
  const auto callWhenDestroyed = [](CallRecorder& recorder, std::function<void()> make) {
    recorder.onCall = [make](std::string_view what) {
      if (what == "X") make();
    };
  };
  {
    World ending;
    const World::Scope scope(ending);
    Stage& stage = ending.GetStage();
    callWhenDestroyed(stage.ActiveScene().AddChild("a").Add<CallRecorder>(), [&] {
      SceneObject& late = stage.Root().AddChild("late");
      callWhenDestroyed(late.Add<CallRecorder>(),
                        [&] { stage.ActiveScene().AddChild("last").Add<CallRecorder>(); });
    });
  }
  EXPECT_EQ(TakeLog(), "aC aE aD aX lateC lateE lateD lateX lastC lastE lastD lastX ");
}

TEST_F(Lifecycle, SceneChangeKeepsPersistentObjects) {
  AddTemplate("scenes/Next", "<Object/>");
  SceneObject& stays = NewObject("stays");
  stays.Add<CallRecorder>();
  stays.KeepAcrossScenes();
  NewObject("goes").Add<CallRecorder>();
  TakeLog();
  CallRecorder& listener = stays.AddChild("l").Add<CallRecorder>();
  world.GetStage().activeSceneChanged.Add(&listener,
                                          [&] { CallRecorder::s_log += world.GetStage().SceneName(); });

  world.GetStage().LoadScene("Next");
  EXPECT_EQ(world.GetStage().SceneName(), "") << "the scene must not change before the caller has finished";
  TakeLog();
  RunFrames();
  EXPECT_EQ(TakeLog(), "staysS goesS lS staysf goesf lf goesD goesX Next");

  const auto load = world.GetStage().LoadSceneInBackground("Next", false);
  RunFrames(3);
  EXPECT_FLOAT_EQ(load->progress, 0.9f);
  load->canOpen = true;
  RunFrames();
  EXPECT_TRUE(load->done && load->progress == 1.0f);
}

TEST_F(Lifecycle, SceneChangeCancelsBackgroundLoads) {
  for (const char* scene : {"scenes/First", "scenes/Second"}) AddTemplate(scene, "<Object/>");
  const auto load = world.GetStage().LoadSceneInBackground("First", false);
  RunFrames(3);
  world.GetStage().LoadScene("Second");
  RunFrames();
  load->canOpen = true;
  RunFrames(2);
  EXPECT_EQ(world.GetStage().SceneName(), "Second");
  EXPECT_TRUE(load->done) << "loading should end, or its caller would wait for ever";

  world.GetStage().LoadScene("First");
  const auto late = world.GetStage().LoadSceneInBackground("Second", false);
  RunFrames();
  late->canOpen = true;
  RunFrames(2);
  EXPECT_EQ(world.GetStage().SceneName(), "First") << "the other request belonged to the old scene";
  EXPECT_TRUE(late->done);
}

TEST_F(Lifecycle, PositionsFollowTheParent) {
  SceneObject& canvas = NewObject("canvas");
  canvas.GetOrAddRect().sizeDelta = {1000, 2000};
  canvas.scale = {0.01f, 0.01f};
  SceneObject& bar = canvas.AddChild("bar");
  bar.GetOrAddRect() = {.anchorMin = {0, 1},
                        .anchorMax = {1, 1},
                        .pivot = {0.5f, 1},
                        .position = {0, -40},
                        .sizeDelta = {-80, 100}};
  EXPECT_EQ(bar.Size(), (Vec2{920, 100}));
  EXPECT_EQ(bar.LocalPosition(), (Vec2{0, 960}));
  EXPECT_NEAR(bar.WorldPosition().y, 9.6f, 1e-5f);

  SceneObject& knob = bar.AddChild("knob");
  knob.GetOrAddRect().sizeDelta = {20, 20};
  knob.SetParent(&canvas, true);
  EXPECT_NEAR(knob.WorldPosition().y, 9.1f, 1e-5f) << "the position in the world should be kept";
  EXPECT_EQ(canvas.Find("bar"), &bar);
  canvas.GetOrAddRect().sizeDelta.x = 500;
  EXPECT_EQ(bar.Size().x, 420) << "the bar should stretch with its parent";
}

}  // namespace
}  // namespace Engine
