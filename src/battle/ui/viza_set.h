#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class RoomMember;
class RoomTable;

/// A strip with the towers that a player brings to a battle, and the king. A tap on one of them tells about
/// it, on screens that have a panel for it.
class VizaSet : public Component {
 public:
  void Setup(const RoomMember& member);
  void Setup(const RoomTable& properties);  // of a member that may have left

  void OnClick(int slot);
  void OnClickKingTower();

 private:
  template <class T>
  T* PanelAround() const;

  std::vector<Ref<Image>> towers;
  std::vector<Ref<SceneObject>> limitedTags;
  Ref<Image> king;
  std::vector<VizaType> m_types;
  KingTowerType m_kingType{};
  int m_kingClassLevel = 1;
  COMPONENT(VizaSet, Component, towers, limitedTags, king, OnClick, OnClickKingTower)
};

}  // namespace Viza
