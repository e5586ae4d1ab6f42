#include "core/objects/object_pool.h"

#include <utility>

namespace Viza {

REGISTER_COMPONENT(PooledObject);
REGISTER_COMPONENT(ObjectPool);

void ObjectPool::OnCreated() {
  hasOwnActivator = GetTemplate(sourceTemplate.name).Get<IOwnActivatorObject>() != nullptr;
}

void ObjectPool::OnStarted() {
  for (int i = 0; i < initialSize; ++i) instances.emplace_back(CreateInstance());
}

void ObjectPool::OnFixedStep() {
  std::erase_if(m_returnQueue, [&](const ReturnQueue& returned) {
    if (returned.frame >= m_frames) return false;
    if (returned.go) instances.push_back(returned.go);
    return true;
  });
  ++m_frames;
}

void ObjectPool::SetActiveObj(SceneObject& object, bool active) {
  if (hasOwnActivator) {
    object.Get<IOwnActivatorObject>()->SetActivateOwn(active);
  } else {
    object.SetActive(active);
  }
}

SceneObject* ObjectPool::CreateInstance() {
  SceneObject& instance = CopyTemplate(sourceTemplate.name);
  if (!hasOwnActivator) instance.SetActive(false);
  instance.Add<PooledObject>().pool = this;
  instance.SetParent(&Object());
  if (hasOwnActivator) SetActiveObj(instance, false);
  return &instance;
}

SceneObject* ObjectPool::GetObjectRaw() {
  Ref<SceneObject> object;
  while (!object && !instances.empty()) {  // some may have been destroyed
    object = std::move(instances.back());
    instances.pop_back();
  }
  if (!object && !dontCreateMore) object = CreateInstance();
  if (object) object->Get<PooledObject>()->isInUse = true;
  return object.Get();
}

SceneObject* ObjectPool::GetObject() {
  SceneObject* object = GetObjectRaw();
  if (object) SetActiveObj(*object, true);
  return object;
}

void ObjectPool::ReturnObject(SceneObject* object) {
  if (!object) return;
  if (homingToPool) object->SetParent(&Object());
  SetActiveObj(*object, false);
  PooledObject* pooled = object->Get<PooledObject>();
  if (pooled && std::exchange(pooled->isInUse, false))
    m_returnQueue.push_back({m_frames + intervalFramesToReturn, object});
}

void ReturnOrDestroy(SceneObject& object) {
  const PooledObject* pooled = object.Get<PooledObject>();
  if (pooled && pooled->pool) {
    if (auto* user = object.Get<IOnReturnToPool>()) user->OnReturnToPool();
    pooled->pool->ReturnObject(&object);
  } else {
    Destroy(&object);
  }
}

}  // namespace Viza
