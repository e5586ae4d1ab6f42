#pragma once
#include "core/popups/popup.h"
#include "engine/draw/label.h"
#include "engine/templates.h"
#include "rules/towers/tower_types.h"
#include "rules/towers/viza_type.h"

namespace Viza {

class SkillRow;

/// Lists all skills of a tower, and the levels that unlock them.
class NormalTowerSkillListPopup : public Popup {
 public:
  void Setup(VizaType towerType, int classLevel);
  void Preview() { Setup(VizaType::SolarWind, 2); }

 private:
  Ref<Label> titleText;
  TemplateName listItemTemplate{"cards/SkillListRow"};
  Ref<SceneObject> listItemParent;
  std::vector<Ref<SkillRow>> m_rows;  // reused for the next tower
  COMPONENT(NormalTowerSkillListPopup, Popup, titleText, listItemTemplate, listItemParent, Preview)
};

}  // namespace Viza
