#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "rules/towers/viza_set_info.h"

namespace Viza {

class RoomMember;
class RoomTable;

/// Shows the towers and the king of a player's deck. A tap on one of them opens information about it, on
/// screens that have a panel for this.
class VizaSet : public Component {
 public:
  void Setup(const RoomMember& member);
  void Setup(const RoomTable& properties);  // also for members who have left
  void Setup(const VizaSetInfo& deck);      // the king gets class level 1
  void SetupKingTower(KingTowerType type);
  void Preview();

  void OnClick(int slot);
  void OnClickKingTower();

 private:
  template <class T>
  T* FindNearestPanel() const;

  std::vector<Ref<Image>> towers;
  std::vector<Ref<SceneObject>> limitedTags;
  Ref<Image> king;
  std::vector<VizaType> m_towerTypes;
  KingTowerType m_kingType{};
  int m_kingClassLevel = 1;
  COMPONENT(VizaSet, Component, towers, limitedTags, king, OnClick, OnClickKingTower, Preview)
};

}  // namespace Viza
