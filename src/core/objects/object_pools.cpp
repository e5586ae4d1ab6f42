#include "core/objects/object_pools.h"

#include "engine/world_ref.h"

namespace Viza {

REGISTER_COMPONENT(FolderPools);
REGISTER_COMPONENT(ObjectPools);
REGISTER_COMPONENT(GlobalPools);

ObjectPool* FolderPools::CreatePool(const std::string& name) {
  const std::string source = folder + "/" + name;
  if (!HasTemplate(source)) return nullptr;
  SceneObject& object = Object().AddChild(name);
  object.SetActive(false);  // delays the pool's OnCreated until its template is set
  auto& pool = object.Add<ObjectPool>();
  pool.sourceTemplate.name = source;
  pool.homingToPool = true;
  object.SetActive(true);
  return &pool;
}

void ObjectPools::Initialize() {
  if (std::exchange(initialized, true)) return;
  for (const SceneObject* group : Object().Children()) {
    Group& known = Pools[group->name];
    known.folder = group->Get<FolderPools>();
    for (const SceneObject* pool : group->Children()) known.pools[pool->name] = pool->Get<ObjectPool>();
  }
}

ObjectPool* ObjectPools::FindOrCreatePool(Group& group, std::string_view name) {
  const auto known = group.pools.find(name);
  if (known != group.pools.end()) return known->second.Get();
  ObjectPool* created = group.folder ? group.folder->CreatePool(std::string(name)) : nullptr;
  if (created) group.pools.emplace(name, created);
  return created;
}

SceneObject* ObjectPools::Instantiate(std::string_view id) {
  const std::size_t slash = id.find('/');
  if (slash == id.npos) return nullptr;
  const auto group = Pools.find(id.substr(0, slash));
  if (group == Pools.end()) return nullptr;
  const std::string_view rest = id.substr(slash + 1);
  ObjectPool* pool = FindOrCreatePool(group->second, rest.substr(0, rest.find('/')));
  return pool ? pool->GetObjectRaw() : nullptr;
}

static WorldRef<GlobalPools> s_globalPools;

GlobalPools* GlobalPools::instance() { return s_globalPools; }

void GlobalPools::OnCreated() {
  if (instance() && instance() != this) return Destroy(&Object());
  s_globalPools = this;
  Object().KeepAcrossScenes();
  Initialize();
}

void GlobalPools::Initialize() {
  ObjectPools::Initialize();
  for (const auto& [name, group] : Pools)
    for (const auto& [poolName, pool] : group.pools)
      if (pool) pool->homingToPool = true;
}

SceneObject* GlobalPools::Instantiate(std::string_view id) {
  SceneObject* object = ObjectPools::Instantiate(id);
  if (object) object->SetActive(true);
  return object;
}

}  // namespace Viza
