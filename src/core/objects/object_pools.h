#pragma once
#include <map>
#include <string>
#include <string_view>

#include "core/objects/object_pool.h"

namespace Viza {

/// Beside a group of pools: each template of a folder has a pool there, made when it is first asked for.
class PoolsOfFolder : public Component {
 public:
  /// None when the folder has no such template.
  ObjectPool* Make(const std::string& name);

 private:
  std::string folder;
  COMPONENT(PoolsOfFolder, Component, folder)
};

/// Pools by name, built from the tree below it: each child is a group, each child of a group a pool.
class ObjectPools : public Component {
 public:
  /// An instance by "Group/Pool", still switched off; none for a name that does not exist.
  virtual SceneObject* Instantiate(std::string_view id);
  void OnCreated() override { Initialize(); }

 protected:
  virtual void Initialize();
  struct Group {
    Ref<PoolsOfFolder> folder;  // most have none
    std::map<std::string, Ref<ObjectPool>, std::less<>> pools;
  };
  std::map<std::string, Group, std::less<>> Pools;

 private:
  static ObjectPool* Find(Group& group, std::string_view name);

  bool initialized = false;
  COMPONENT(ObjectPools, Component)
};

/// The application-wide pools, where every popup comes from. Returned ones lie here, outside of the scene.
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
