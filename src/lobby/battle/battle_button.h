#pragma once
#include <functional>

#include "engine/component_type.h"
#include "engine/draw/label.h"

namespace Viza {

/// The button that starts a battle. During a winning streak it shows the bonus for the next win.
class BattleButton : public Component {
 public:
  void SetOnClick(std::function<void()> action) { m_onClick = std::move(action); }
  void Setup();
  void Preview();

 private:
  void OnClick() {
    if (m_onClick) m_onClick();
  }
  void Show(int streak, int bonus);

  Ref<SceneObject> normalObj, streakObject;
  Ref<Label> battleLabel, streakBattleText, streakLabel, streakBonusLabel;
  std::function<void()> m_onClick;
  COMPONENT(BattleButton, Component, normalObj, streakObject, battleLabel, streakBattleText, streakLabel,
            streakBonusLabel, OnClick, Preview)
};

}  // namespace Viza
