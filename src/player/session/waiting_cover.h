#pragma once
#include "core/popups/yes_no_popup.h"
#include "player/session/cover_timeout.h"

namespace Viza {

/// Add this to the template of a cover that is shown while waiting for the server. After a while it shows
/// what is wrong, and finally lets the player restart the session.
class WaitingCover : public Component {
 public:
  void OnEnabled() override { m_timeout.Restart(); }
  void OnFrame() override;
  void OnDisabled() override;

 private:
  bool IsAsking() const;
  void AskToKeepWaiting();

  CoverTimeout m_timeout;
  Ref<YesNoPopup> m_question;
  // Popups are reused. This id shows whether m_question is still the same question.
  int m_questionID = 0;
  COMPONENT(WaitingCover, Component)
};

}  // namespace Viza
