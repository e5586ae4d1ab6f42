#pragma once
#include <vector>

#include "engine/component_type.h"
#include "engine/templates.h"

namespace Viza {

class ObjectPool;

/// Marks an object that was created by a pool.
class PooledObject final : public Component {
 public:
  Ref<ObjectPool> pool;
  bool isInUse = false;  // taken from the pool and not returned yet
  COMPONENT(PooledObject, Component, pool)
};

/// A component that its pool switches on and off with SetActivateOwn, instead of calling SetActive on its
/// object.
class IOwnActivatorObject {
 public:
  virtual void SetActivateOwn(bool active) = 0;

 protected:
  ~IOwnActivatorObject() = default;
};

/// A component that ReturnOrDestroy notifies before its object returns to the pool.
class IOnReturnToPool {
 public:
  virtual void OnReturnToPool() = 0;

 protected:
  ~IOnReturnToPool() = default;
};

/// Keeps instances of one template for reuse. A returned instance becomes available only after a few fixed
/// steps, because other code may still refer to it.
class ObjectPool : public Component {
 public:
  TemplateName sourceTemplate;
  int initialSize = 0;
  bool homingToPool = false;
  bool dontCreateMore = false;
  int intervalFramesToReturn = 1;

  /// Returns an active instance, or null if none is left and `dontCreateMore` is set.
  SceneObject* GetObject();
  /// Like `GetObject`, but the returned instance is still inactive.
  SceneObject* GetObjectRaw();
  void ReturnObject(SceneObject* object);

  void OnCreated() override;
  void OnStarted() override;
  void OnFixedStep() override;

 private:
  struct ReturnQueue {
    int frame;  // the object is reusable after this step
    Ref<SceneObject> go;
  };
  SceneObject* CreateInstance();
  void SetActiveObj(SceneObject& object, bool active);

  bool hasOwnActivator = false;
  std::vector<Ref<SceneObject>> instances;  // ready for use
  int m_frames = 0;
  std::vector<ReturnQueue> m_returnQueue;

  COMPONENT(ObjectPool, Component, sourceTemplate, initialSize, homingToPool, dontCreateMore,
            intervalFramesToReturn)
};

/// Returns an object to the pool that created it, or destroys it if there is none.
void ReturnOrDestroy(SceneObject& object);

}  // namespace Viza
