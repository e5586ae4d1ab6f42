#pragma once
#include <functional>

#include "engine/draw/label.h"
#include "engine/motion/animator.h"
#include "widgets/badges/red_badge.h"

namespace Viza {

/// Opens the Quorin modes. Shows the highest dungeon floor on which the player has cleared a level. Once the
/// player knows the attendance calendar, the button is animated while its badge has a count.
class QuorinButton : public Component {
 public:
  void SetOnClick(std::function<void()> action) { m_onClick = std::move(action); }
  void Setup();
  void OnCreated() override;
  void OnEnabled() override;

 private:
  void OnClick() {
    if (m_onClick) m_onClick();
  }
  Routine PollBadgeCount();
  void SetFocus(bool focus);

  Ref<Label> maxWaveLabel;
  Ref<RedBadge> m_redBadge;
  Ref<Animator> m_animator;  // animates the button's texts
  int m_lastBadgeCount = 0;
  std::function<void()> m_onClick;
  COMPONENT(QuorinButton, Component, maxWaveLabel, m_redBadge, m_animator, OnClick)
};

}  // namespace Viza
