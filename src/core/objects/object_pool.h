#pragma once
#include <vector>

#include "engine/component_type.h"
#include "engine/templates.h"

namespace Viza {

class ObjectPool;

/// Marks an object that a pool made, and leads back to the pool.
class PooledObject final : public Component {
 public:
  Ref<ObjectPool> pool;
  bool isInUse = false;  // taken out of the pool, and not given back since
  COMPONENT(PooledObject, Component, pool)
};

/// An object that switches itself on and off in its own way instead of being activated as a whole.
class IOwnActivatorObject {
 public:
  virtual void SetActivateOwn(bool active) = 0;

 protected:
  ~IOwnActivatorObject() = default;
};

/// What has to tidy up before its object goes back to its pool.
class IOnReturnToPool {
 public:
  virtual void OnReturnToPool() = 0;

 protected:
  ~IOnReturnToPool() = default;
};

/// Ready instances of one template. A returned one is reusable only some fixed steps later, so that nothing
/// that still works with it in the same step meets it in a new role.
class ObjectPool : public Component {
 public:
  static constexpr int kPlace = -100;  // pools count their steps before anything else moves

  TemplateName sourceTemplate;
  int initialSize = 0;
  bool homingToPool = false;
  bool dontCreateMore = false;
  int intervalFramesToReturn = 1;

  /// An active instance, or none.
  SceneObject* GetObject();
  /// An instance that is still switched off, or none.
  SceneObject* GetObjectRaw();
  void ReturnObject(SceneObject* object);

  void OnCreated() override;
  void OnStarted() override;
  void OnFixedStep() override;

 private:
  struct ReturnQueue {
    int frame;  // reusable once the pool has counted beyond it
    Ref<SceneObject> go;
  };
  SceneObject* CreateInstance();
  void SetActiveObj(SceneObject& object, bool active);

  bool hasOwnActivator = false;
  std::vector<Ref<SceneObject>> instances;  // idle ones
  int m_frames = 0;
  std::vector<ReturnQueue> m_returnQueue;

  COMPONENT(ObjectPool, Component, sourceTemplate, initialSize, homingToPool, dontCreateMore,
            intervalFramesToReturn)
};

/// Hands an object back to the pool that made it, or destroys it.
void ReturnOrDestroy(SceneObject& object);

}  // namespace Viza
