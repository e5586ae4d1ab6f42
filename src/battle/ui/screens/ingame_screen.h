#pragma once
#include "battle/ui/battle_widget.h"
#include "engine/draw/canvas_group.h"

namespace Viza {

/// Base of the screens that announce a phase. Each activation fills it anew, and `Close` lets it fade.
class IngameScreen : public BattleWidget {
 public:
  virtual void Setup() = 0;
  void Close();
  void OnEnabled() override;

 private:
  Routine FadeOut();
  bool closing = false;
  Ref<CanvasGroup> m_group;
  COMPONENT(IngameScreen, BattleWidget)
};

}  // namespace Viza
