#pragma once
#include "core/popups/yes_no_popup.h"
#include "player/session/cover_patience.h"

namespace Viza {

/// Whoever covers the screen answers for it: this stands in the template of each cover that waits for the
/// services. While its object is shown the player waits; in the end he may begin the session anew.
class AnsweringCover : public Component {
 public:
  void OnEnabled() override { m_patience.Begin(); }
  void OnFrame() override;
  void OnDisabled() override;

 private:
  bool IsAsking() const;
  void Ask();

  CoverPatience m_patience;
  Ref<YesNoPopup> m_question;
  int m_questionID = 0;  // it is pooled: later it may be another's
  COMPONENT(AnsweringCover, Component)
};

}  // namespace Viza
