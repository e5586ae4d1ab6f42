#include "core/objects/object_pools.h"

#include "engine/world.h"

namespace Viza {

REGISTER_COMPONENT(ObjectPools);
REGISTER_COMPONENT(GlobalPools);

void ObjectPools::Initialize() {
  if (std::exchange(initialized, true)) return;
  for (const SceneObject* group : Object().Children())
    for (const SceneObject* pool : group->Children())
      Pools[group->name][pool->name] = pool->Get<ObjectPool>();
}

SceneObject* ObjectPools::Instantiate(std::string_view id) {
  const std::size_t slash = id.find('/');
  if (slash == id.npos) return nullptr;
  const auto group = Pools.find(id.substr(0, slash));
  if (group == Pools.end()) return nullptr;
  const std::string_view rest = id.substr(slash + 1);
  const auto pool = group->second.find(rest.substr(0, rest.find('/')));
  return pool != group->second.end() && pool->second ? pool->second->GetObjectRaw() : nullptr;
}

static PerWorld<Ref<GlobalPools>> s_instance;

GlobalPools* GlobalPools::instance() { return s_instance.Get().Get(); }

void GlobalPools::OnCreated() {
  if (instance() && instance() != this) return Destroy(&Object());
  s_instance = this;
  Object().KeepAcrossScenes();
  Initialize();
}

void GlobalPools::Initialize() {
  ObjectPools::Initialize();
  for (const auto& [name, group] : Pools)
    for (const auto& [poolName, pool] : group)
      if (pool) pool->homingToPool = true;
}

SceneObject* GlobalPools::Instantiate(std::string_view id) {
  SceneObject* object = ObjectPools::Instantiate(id);
  if (object) object->SetActive(true);
  return object;
}

}  // namespace Viza
