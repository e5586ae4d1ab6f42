#pragma once
#include <utility>

#include "battle/ui/battle_panel.h"
#include "battle/ui/towers/panel_subject.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/towers/tower_types.h"

namespace Viza {

class UIKingTowerInfo;

/// Describes the king of a deck. Any touch closes the panel.
class KingTowerSimpleInfo : public Component, public IBattlePanel {
 public:
  void SetupAndOpen(KingTowerType type, int classLevel);
  void Close() override;

  void OnFrame() override;
  void Preview() { SetupAndOpen(KingTowerType::Frozen, 4); }

 private:
  Ref<SceneObject> panel;
  Ref<Image> kingImage;
  Ref<Label> towerNameText, towerLevelText;
  Ref<UIKingTowerInfo> kingTowerInfo;
  PanelSubject<std::pair<KingTowerType, int>> m_subject;  // king and class level
  COMPONENT(KingTowerSimpleInfo, Component, panel, kingImage, towerNameText, towerLevelText, kingTowerInfo,
            Preview)
};

}  // namespace Viza
