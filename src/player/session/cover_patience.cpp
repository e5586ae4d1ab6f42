/*
 * Times a wait behind a cover. Begin sets the starting point, and IsOver measures from it with the
 * clock's LivedTime: past the first limit it shows a toast, and from the second limit on it
 * returns true. An arriving reply moves the starting point forward.
 */
#include "player/session/cover_patience.h"

#include <utility>

#include "core/popups/toast_message.h"
#include "engine/clock.h"
#include "engine/device/web.h"
#include "engine/world.h"
#include "player/session/connection_problem.h"
#include "rules/constants/online.h"
#include "texts/session.h"

namespace Viza {

static double Now() { return World::Current().GetClock().LivedTime(); }

void CoverPatience::Begin() {
  m_begin = Now();
  m_isTold = false;
}

bool CoverPatience::IsOver() {
  if (IsReplyArriving()) Begin();  // over a thin line it takes its time
  const double waited = Now() - m_begin;
  if (waited >= Constants::silenceOfCovers && !std::exchange(m_isTold, true))
    if (ToastMessage* toast = ToastMessage::instance())
      toast->ShowMessage(ConnectionProblem(Texts::noAnswerYetText()));
  return waited >= Constants::patienceWithCovers;
}

}  // namespace Viza
