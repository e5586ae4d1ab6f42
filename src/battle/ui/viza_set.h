#pragma once
#include <vector>

#include "engine/draw/image.h"

namespace Viza {

class RoomMember;
class RoomTable;

/// A strip with the towers that a player brings to a battle, and the king.
class VizaSet : public Component {
 public:
  void Setup(const RoomMember& member);
  void Setup(const RoomTable& properties);  // of a member that may have left

 private:
  std::vector<Ref<Image>> towers;
  std::vector<Ref<SceneObject>> limitedTags;
  Ref<Image> king;
  COMPONENT(VizaSet, Component, towers, limitedTags, king)
};

}  // namespace Viza
