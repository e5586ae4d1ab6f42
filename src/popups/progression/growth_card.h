#pragma once
#include "rules/towers/viza_type.h"
#include "widgets/cards/collection_viza.h"

namespace Viza {

/// A slot of the deck as it is, or as it could be. Only the one that changes is lit.
class GrowthCard : public CollectionViza {
 public:
  void Show(VizaType type, int classLevel, bool changes);
  /// It shows the better deck: light falls on it.
  void SetFocus(bool focused) { focus->SetActive(focused); }
  void Preview() { Show(VizaType::SolarWind, 2, true); }

 private:
  Ref<SceneObject> focus, disabled;
  COMPONENT(GrowthCard, CollectionViza, focus, disabled, Preview)
};

}  // namespace Viza
