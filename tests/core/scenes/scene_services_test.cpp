/*
 * Tests the services that scenes share or own: the event bus, the cache, the bridge, the scheduler
 * and persistent singletons. Most cases log what ran as letters in a string, so the order of calls
 * can be compared. The cache and the singletons are also checked across a change of scenes, where
 * cached data must go and singletons must stay.
 */
#include "core/objects/persistent_singleton.h"
#include "core/scenes/bridge.h"
#include "core/scenes/scene_cache.h"
#include "core/scenes/scene_event_bus.h"
#include "core/scenes/scene_scheduler.h"
#include "fixtures/one_scene.h"

namespace Viza {
namespace {

using SceneServices = OneWorld;

TEST_F(SceneServices, EventBusCallsTheHandlersOfAnEventType) {
  SceneEventBus bus;
  std::string events;
  std::optional<SceneEventSubscribeKey> once;
  // The handler refers to the variable and not to a copy, as the key isn't known until Subscribe
  // returns. Unsubscribing during the event must not skip the handler after it.
  once = bus.Subscribe(EventSourceTypes::LeftClan, [&] {
    events += "a";
    bus.Unsubscribe(once);
  });
  bus.Subscribe(EventSourceTypes::LeftClan, [&] { events += "b"; });
  const auto subscription = bus.Subscribe(EventSourceTypes::RemovedContents, [&](const std::any& id) {
    events += std::any_cast<std::string>(id);
  });
  bus.Input(EventSourceTypes::UpdatedClan, std::string("no"));
  bus.Input(EventSourceTypes::LeftClan);
  bus.Input(EventSourceTypes::LeftClan);
  bus.Input(EventSourceTypes::RemovedContents, std::string("c"));
  bus.Unsubscribe(subscription);
  bus.Unsubscribe(subscription);
  bus.Input(EventSourceTypes::RemovedContents, std::string("d"));
  // The first LeftClan gives "ab", the second just "b", and RemovedContents adds "c". Neither the
  // update of the clan nor "d" has a handler at its time.
  EXPECT_EQ(events, "abbc");

  SceneEventBus other;
  other.Subscribe(EventSourceTypes::LeftClan, [&] { events += "e"; });
  bus.Unsubscribe(other.Subscribe(EventSourceTypes::LeftClan, [&] { events += "f"; }));
  other.Unsubscribe(once);
  other.Input(EventSourceTypes::LeftClan);
  EXPECT_EQ(events, "abbcef") << "a bus must ignore the keys of another bus";
}

using BaseSceneTest = OneScene;

TEST_F(BaseSceneTest, AreDistinguishedByTryCast) {
  struct Other : BaseScene {};
  BaseScene& scene = Scene();
  SmallScene* small = nullptr;
  Other* other = nullptr;
  EXPECT_TRUE(scene.TryCast(small));
  EXPECT_EQ(small, &scene);
  EXPECT_FALSE(scene.TryCast(other));
}

TEST_F(SceneServices, CacheReturnsFalseForExpiredData) {
  SceneCache cache;
  cache.Set("id", 7, 1);
  int data = 0;
  EXPECT_TRUE(SceneCache().TryGet("id", data)) << "all scenes should share the storage";
  RunFrames(100);
  EXPECT_FALSE(cache.TryGet("id", data));
  // An expired entry leaves 7 in the variable, while a lookup after Clear resets it to 0, so
  // callers must look at the returned value.
  EXPECT_EQ(data, 7);
  cache.Clear();
  EXPECT_FALSE(cache.TryGet("id", data));
  EXPECT_EQ(data, 0);
}

using SceneCacheTest = OneScene;
TEST_F(SceneCacheTest, EmptiesWhenASceneEnds) {
  Scene().Cache().Set("id", 7);
  // The storage is shared by all scenes, so without emptying it at this change the new scene would
  // still find the 7.
  world.GetStage().LoadScene("Small");
  RunFrames(2);
  int data = 0;
  EXPECT_FALSE(Scene().Cache().TryGet("id", data));
  EXPECT_EQ(data, 0);
}

TEST_F(SceneServices, BridgeReturnsEachValueOnce) {
  Bridge bridge;
  bridge.Set("key", true);
  int wrong = 0;
  bool value = false;
  EXPECT_FALSE(bridge.TryGet("key", wrong)) << "reading a value as another type must not remove it";
  EXPECT_TRUE(bridge.TryGet("key", value) && value);
  EXPECT_FALSE(bridge.TryGet("key", value));
}

TEST_F(SceneServices, SchedulerRunsEqualTimesNewestFirst) {
  SceneObject& scene = NewObject("scene");
  auto& scheduler = scene.Add<SceneScheduler>();
  std::string ran;
  scheduler.Schedule(0, [&] { ran += "a"; });
  scheduler.Schedule(0, [&] {
    ran += "b";
    scheduler.Schedule(0, [&] { ran += "c"; });
    // The exception ends this check before "a" has run. At the next check, "c" is newer than "a"
    // and goes first, which gives "bca".
    throw std::runtime_error("test exception: the other tasks should run at the next check");
  });
  scheduler.Schedule(2'000'000'000, [&] { ran += "never"; });
  RunFrames(31);
  EXPECT_EQ(ran, "b");
  RunFrames(31);
  EXPECT_EQ(ran, "bca");
  // Expects the one recorded exception and removes it from the list.
  EXPECT_EQ(std::exchange(errors, {}).size(), 1u);
}

struct Service : PersistentSingleton<Service> {
  void Init() override { ++initCount; }
  int initCount = 0;
};

TEST_F(SceneServices, SingletonSurvivesScenesAndDuplicates) {
  EXPECT_FALSE(Service::IsValueCreated());
  Service* service = Service::instance();
  // The object that is created on first use gets the name of the class.
  EXPECT_EQ(service->Object().name, "Service");
  // A second component of this type must neither replace the first one nor be initialised, so
  // initCount stays at 1.
  NewObject("duplicate").Add<Service>();
  AddTemplate("scenes/Next", "<Object/>");
  world.GetStage().LoadScene("Next");
  RunFrames(2);
  EXPECT_EQ(Service::instance(), service);
  EXPECT_EQ(service->initCount, 1);
}

}  // namespace
}  // namespace Viza
