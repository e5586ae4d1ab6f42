#pragma once
#include <map>
#include <string>
#include <string_view>

#include "core/objects/object_pool.h"

namespace Viza {

/// Creates the pools of a group when they are first used, one for each template of a folder.
class FolderPools : public Component {
 public:
  /// Creates the pool for a template of the folder. Returns null if there is no such template.
  ObjectPool* CreatePool(const std::string& name);

 private:
  std::string folder;
  COMPONENT(FolderPools, Component, folder)
};

/// Finds pools by name. Each child object is a group, and each child of a group is a pool.
class ObjectPools : public Component {
 public:
  /// Returns an inactive instance from a pool, or null if there is none. `id` has the form "Group/Pool".
  virtual SceneObject* Instantiate(std::string_view id);
  void OnCreated() override { Initialize(); }

 protected:
  virtual void Initialize();
  struct Group {
    Ref<FolderPools> folder;  // null if the group creates no pools at first use
    std::map<std::string, Ref<ObjectPool>, std::less<>> pools;
  };
  std::map<std::string, Group, std::less<>> Pools;

 private:
  static ObjectPool* FindOrCreatePool(Group& group, std::string_view name);

  bool initialized = false;
  COMPONENT(ObjectPools, Component)
};

/// The application-wide pools, which also provide the popups. `Instantiate` returns active instances. An
/// object that is returned to its pool leaves its scene, so it isn't destroyed with the scene.
class GlobalPools : public ObjectPools {
 public:
  static GlobalPools* instance();
  SceneObject* Instantiate(std::string_view id) override;
  void OnCreated() override;

 protected:
  void Initialize() override;
  COMPONENT(GlobalPools, ObjectPools)
};

}  // namespace Viza
