#pragma once
#include "battle/core/viza_field.h"
#include "battle/ui/battle_panel.h"
#include "battle/ui/towers/panel_subject.h"
#include "engine/draw/image.h"
#include "engine/draw/label.h"
#include "engine/motion/animator.h"

namespace Viza {

class GimmickBase;

/// Describes an obstacle on the field: how to break it, and what it contains. Any touch closes the panel.
class GimmickInfo : public Component, public IBattlePanel {
 public:
  void OpenWithFieldGimmick(const GimmickBase* gimmick);
  void Close() override;
  void OnFrame() override;
  void Preview();

 private:
  void ShowGimmick(const GimmickBase& gimmick);
  void ShowItem(const GimmickBase& gimmick);

  Ref<Image> image, itemImage;
  Ref<Label> titleText, descText, hpText, itemDescText;
  Ref<SceneObject> hpPanel, itemDescPanel;
  Ref<Animator> animator;
  PanelSubject<const GimmickBase*> m_subject;
  const VizaField::Slot* m_slot = nullptr;
  const GimmickBase* m_shown = nullptr;
  COMPONENT(GimmickInfo, Component, image, itemImage, titleText, descText, hpText, itemDescText, hpPanel,
            itemDescPanel, animator, Preview)
};

}  // namespace Viza
