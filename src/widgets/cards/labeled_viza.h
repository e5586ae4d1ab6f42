#pragma once
#include "engine/motion/animator.h"
#include "widgets/cards/simple_viza.h"

namespace Viza {

/// A tower or a king with a caption.
class LabeledViza : public SimpleViza {
 public:
  void SetViza(VizaType type, int classLevel, bool cardImage = false) override;
  void SetKingTower(KingTowerType type);
  void SetLabel(std::string_view text);
  /// Plays the animation with which the card appears.
  void Show();
  void HideBeforeShow();

 private:
  Ref<Animator> animator;
  Ref<Label> labelText;
  COMPONENT(LabeledViza, SimpleViza, animator, labelText)
};

}  // namespace Viza
