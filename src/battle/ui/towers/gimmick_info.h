#pragma once
#include "battle/core/viza_field.h"
#include "battle/ui/battle_panel.h"
#include "battle/ui/towers/told_until_touch.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

class GimmickBase;

/// Tells about an obstacle on the own field: how it breaks, and what it gives away. Any touch closes it.
class GimmickInfo : public Component, public IBattlePanel {
 public:
  void OpenWithFieldGimmick(const GimmickBase* gimmick);
  void Close() override;
  void OnFrame() override;
  void Preview();

 private:
  void Tell(const GimmickBase& gimmick);
  void ShowItem(const GimmickBase& gimmick);

  Ref<Image> image, itemImage;
  Ref<Label> titleText, descText, hpText, itemDescText;
  Ref<SceneObject> hpPanel, itemDescPanel;
  Ref<Animator> animator;
  ToldUntilTouch<const GimmickBase*> m_told;
  const VizaField::Slot* m_slot = nullptr;  // where it lies
  const GimmickBase* m_shown = nullptr;
  COMPONENT(GimmickInfo, Component, image, itemImage, titleText, descText, hpText, itemDescText, hpPanel,
            itemDescPanel, animator, Preview)
};

}  // namespace Viza
