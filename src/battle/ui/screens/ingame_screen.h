#pragma once
#include "battle/ui/battle_widget.h"
#include "engine/draw/canvas_group.h"
#include "engine/draw/image.h"

namespace Viza {

/// Base class of the screens that announce a phase. Each activation calls `Setup`, and `Close` fades the
/// screen out.
class IngameScreen : public BattleWidget {
 public:
  virtual void Setup() = 0;
  void Close();
  void OnEnabled() override;

 protected:
  /// The pictures of a boss and of its background. Both are hidden if there is no boss.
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
