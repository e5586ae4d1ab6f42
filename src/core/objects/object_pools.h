#pragma once
#include <map>
#include <string>
#include <string_view>

#include "core/objects/object_pool.h"

namespace Viza {

/// Pools by name, built from the tree below it: each child is a group, each child of a group a pool.
class ObjectPools : public Component {
 public:
  /// An instance by "Group/Pool", still switched off; none for a name that does not exist.
  virtual SceneObject* Instantiate(std::string_view id);
  void OnCreated() override { Initialize(); }

 protected:
  virtual void Initialize();
  std::map<std::string, std::map<std::string, Ref<ObjectPool>, std::less<>>, std::less<>> Pools;

 private:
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
