#pragma once
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "rules/towers/tower_types.h"
#include "rules/towers/viza_type.h"

namespace Viza {

/// Shows a kind of tower with its level. All parts except the picture may be absent.
class SimpleViza : public Component {
 public:
  /// `cardImage` selects the small picture instead of the large one.
  virtual void SetViza(VizaType type, int classLevel, bool cardImage = false);
  /// Shows or hides the level. `customText` replaces its text.
  virtual void SetLevelActive(bool active, std::string_view customText = {});
  /// Shows or hides the mark for towers of a limited edition.
  void SetLimited(bool isLimited);

  VizaType Type() const { return vizaType; }
  int ClassLevel() const { return level; }
  void Preview() { SetViza(VizaType::SolarWind, 4); }

 protected:
  Ref<Image> vizaImage;
  Ref<Label> levelText;
  Ref<SceneObject> limitedObject;

  VizaType vizaType{};
  Viza::Rarity rarity{};
  int level = 1;
  COMPONENT(SimpleViza, Component, vizaImage, levelText, limitedObject, Preview)
};

}  // namespace Viza
