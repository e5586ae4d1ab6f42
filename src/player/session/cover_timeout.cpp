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
  m_begin = Now();
  End();
}

bool CoverTimeout::IsOver() {
  if (IsReplyArriving()) Begin();  // a large reply takes time on a slow connection
  const double waited = Now() - m_begin;
  if (waited >= Constants::coverMessageDelay && !m_notice) {
    m_notice = std::make_shared<char>();
    if (ToastMessage* toast = ToastMessage::instance())
      toast->ShowMessage(ConnectionProblem(Texts::noAnswerYetText()), m_notice);
  }
  return waited >= Constants::coverTimeout;
}

}  // namespace Viza
