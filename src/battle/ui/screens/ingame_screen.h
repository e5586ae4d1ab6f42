#pragma once
#include "battle/ui/battle_widget.h"
#include "engine/draw/canvas_group.h"
#include "engine/draw/image.h"

namespace Viza {

/// Base of the screens that announce a phase. Each activation fills it anew, and `Close` lets it fade.
class IngameScreen : public BattleWidget {
 public:
  virtual void Setup() = 0;
  void Close();
  void OnEnabled() override;

 protected:
  /// How a boss is shown: himself, and the place that he comes from. Without one there is nothing to see.
  struct BossSprite {
    explicit BossSprite(BossType bossType);
    void Show(Image& bossImage, Image& bossBack) const;
    Sprite sprite, backSprite;
  };

 private:
  Routine FadeOut();
  bool closing = false;
  Ref<CanvasGroup> m_group;
  COMPONENT(IngameScreen, BattleWidget)
};

}  // namespace Viza
