#include "player/session/cover_timeout.h"

#include "core/popups/toast_message.h"
#include "engine/clock.h"
#include "engine/device/web.h"
#include "engine/world.h"
#include "player/session/connection_problem.h"
#include "rules/constants/online.h"
#include "texts/session.h"

namespace Viza {

static double Now() { return World::Current().GetClock().CappedRealTime(); }

void CoverTimeout::Begin() {
  m_startedAt = Now();
  HideMessage();
}

bool CoverTimeout::UpdateAndCheckTimeout() {
  if (IsReplyArriving()) Begin();  // a large reply takes time on a slow connection
  const double waited = Now() - m_startedAt;
  if (waited >= Constants::kCoverMessageDelaySeconds && !m_notice) {
    m_notice = std::make_shared<char>();
    if (ToastMessage* toast = ToastMessage::instance())
      toast->ShowMessage(ConnectionProblemText(Texts::noAnswerYetText()), m_notice);
  }
  return waited >= Constants::kCoverTimeoutSeconds;
}

}  // namespace Viza
