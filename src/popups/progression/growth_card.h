#pragma once
#include "rules/towers/viza_type.h"
#include "widgets/cards/collection_viza.h"

namespace Viza {

/// A slot of the current or the suggested deck. Slots that don't change are dimmed.
class GrowthCard : public CollectionViza {
 public:
  void Show(VizaType type, int classLevel, bool isChanged);
  void SetFocus(bool focused) { focus->SetActive(focused); }
  void Preview() { Show(VizaType::SolarWind, 2, true); }

 private:
  Ref<SceneObject> focus, disabled;
  COMPONENT(GrowthCard, CollectionViza, focus, disabled, Preview)
};

}  // namespace Viza
