/*
 * Tests the reuse of objects by single pools and by the registry that finds pools by name. A
 * returned object is deactivated at once but can be handed out again only from the third frame on,
 * so the tests run frames between return and reuse. `GlobalPools` takes a path of group and pool,
 * and `ReturnOrDestroy` finds the way back to the pool from the object alone.
 */
#include "core/objects/object_pool.h"

#include "core/objects/object_pools.h"
#include "fixtures/one_world.h"

namespace Viza {
namespace {

// Sits on the pooled object itself, which is how the return reaches it.
struct ReturnCounter : Component, IOnReturnToPool {
  void OnReturnToPool() override { ++returnCount; }
  int returnCount = 0;
};

class ObjectPoolTest : public OneWorld {
 protected:
  ObjectPoolTest() {
    AddTemplate("Bullet", "<Object/>");
    AddTemplate("toys/Ball", "<Object/>");
    // A group can hold pools that are written out, like `Hint`, or get them from a folder of
    // templates, like `Toy`.
    AddTemplate("Pools", R"x(
      <Object component="GlobalPools">
        <Object name="Popup"><ObjectPool name="Hint" source-template="Bullet"/></Object>
        <Object name="Toy"><Add component="FolderPools" folder="toys"/></Object>
      </Object>)x");
  }
  ObjectPool& AddPool(int initialSize, bool dontCreateMore) {
    SceneObject& object = NewObject("pool");
    // The object is inactive while the fields are set, so the pool first becomes active with its
    // final values.
    object.SetActive(false);
    ObjectPool& pool = object.Add<ObjectPool>();
    pool.sourceTemplate.name = "Bullet";
    pool.initialSize = initialSize;
    pool.dontCreateMore = dontCreateMore;
    object.SetActive(true);
    return pool;
  }
};

TEST_F(ObjectPoolTest, DelaysTheReuseOfReturnedObjects) {
  ObjectPool& pool = AddPool(1, true);
  // Gives the pool time to create its initial object, as it may not create one on request.
  RunFrames();
  SceneObject* bullet = pool.GetObject();
  ASSERT_TRUE(bullet && bullet->IsActiveInScene());
  EXPECT_FALSE(pool.GetObject()) << "the pool is empty and must not create more objects";

  pool.ReturnObject(bullet);
  EXPECT_FALSE(bullet->IsSelfActive());
  RunFrames(2);
  EXPECT_FALSE(pool.GetObject());
  RunFrames();
  EXPECT_EQ(pool.GetObject(), bullet) << "the object should be available in the third frame after its return";
}

TEST_F(ObjectPoolTest, ReturningAnObjectTwiceAddsItOnce) {
  ObjectPool& pool = AddPool(1, true);
  RunFrames();
  SceneObject* bullet = pool.GetObject();
  pool.ReturnObject(bullet);
  // If this second return added another entry, the same object would be handed out to two users.
  pool.ReturnObject(bullet);
  RunFrames(3);
  EXPECT_EQ(pool.GetObject(), bullet);
  EXPECT_FALSE(pool.GetObject());
}

TEST_F(ObjectPoolTest, NotifiesObjectsOfTheirReturn) {
  // With an initial size of 0, the pool creates the object during this call.
  SceneObject* bullet = AddPool(0, false).GetObject();
  const ReturnCounter& returnCounter = bullet->Add<ReturnCounter>();
  ReturnOrDestroy(*bullet);
  EXPECT_EQ(returnCounter.returnCount, 1);
  EXPECT_FALSE(bullet->IsSelfActive());
}

TEST_F(ObjectPoolTest, SkipsDestroyedObjects) {
  ObjectPool& pool = AddPool(0, false);
  SceneObject& scene = NewObject("scene");
  SceneObject* first = pool.GetObject();
  // The object now belongs to `scene` and is destroyed with it while it waits in the pool.
  // `GetObject` has to pass over the dead entry and create a new object.
  first->SetParent(&scene);
  pool.ReturnObject(first);
  RunFrames(3);
  Destroy(&scene);
  RunFrames();
  SceneObject* second = pool.GetObject();
  ASSERT_TRUE(second);
  EXPECT_TRUE(second->IsActiveInScene());
}

TEST_F(ObjectPoolTest, GlobalPoolsAreFoundByName) {
  Instantiate("Pools");
  SceneObject* popup = GlobalPools::instance()->Instantiate("Popup/Hint");
  ASSERT_TRUE(popup && popup->IsSelfActive());
  // These names lack the group, or name a group or pool that doesn't exist; the result is null,
  // not an exception.
  for (const char* unknown : {"Hint", "Popup/None", "None/Hint", "Toy/None"})
    EXPECT_FALSE(GlobalPools::instance()->Instantiate(unknown)) << unknown;

  // No pool for `Ball` is written out above; it comes from the template `toys/Ball`.
  SceneObject* ball = GlobalPools::instance()->Instantiate("Toy/Ball");
  ASSERT_TRUE(ball && ball->IsSelfActive());
  ReturnOrDestroy(*ball);
  RunFrames(3);
  EXPECT_EQ(GlobalPools::instance()->Instantiate("Toy/Ball"), ball)
      << "the pool should reuse the object that it created";

  GlobalPools* first = GlobalPools::instance();
  SceneObject& second = Instantiate("Pools");
  RunFrames();
  EXPECT_EQ(GlobalPools::instance(), first);
  // The count includes the new object, so 1 means that nothing else is left beside it.
  EXPECT_EQ(NewObject("last").Parent()->Children().size(), 1u) << "the second registry should remove itself";
  (void)second;
}

}  // namespace
}  // namespace Viza
