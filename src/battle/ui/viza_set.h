#pragma once
#include <vector>

#include "engine/draw/image.h"
#include "rules/towers/viza_set_info.h"

namespace Viza {

class RoomMember;
class RoomTable;

/// A strip with the towers that a player brings to a battle, and the king. A tap on one of them tells about
/// it, on screens that have a panel for it.
class VizaSet : public Component {
 public:
  void Setup(const RoomMember& member);
  void Setup(const RoomTable& properties);  // of a member that may have left
  void Setup(const VizaSetInfo& deck);      // a king at his first level, and no limited towers
  /// Another king, for the eye only: a tap still tells about the deck's.
  void SetupKingTower(KingTowerType type);
  void Preview();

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
  COMPONENT(VizaSet, Component, towers, limitedTags, king, OnClick, OnClickKingTower, Preview)
};

}  // namespace Viza
