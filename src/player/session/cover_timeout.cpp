/*
 * Times a wait in two stages that share one starting point: Update shows a toast after the first
 * delay, and HasExpired reports the second limit. HasExpired only compares times, so the restart
 * for an arriving reply depends on regular calls of Update.
 */
#include "player/session/cover_timeout.h"

#include "core/popups/toast_message.h"
#include "engine/clock.h"
#include "engine/device/web.h"
#include "engine/world.h"
#include "player/session/connection_problem.h"
#include "rules/constants/online.h"
#include "texts/session.h"

namespace Viza {

static double CappedRealTime() { return World::Current().GetClock().CappedRealTime(); }

void CoverTimeout::Restart() {
  m_startedAt = CappedRealTime();
  HideMessage();
}

void CoverTimeout::Update() {
  if (IsLongReplyArriving()) Restart();  // a large reply takes time on a slow connection
  // The token also marks the message as shown, so it appears once until Restart or HideMessage
  // resets it.
  if (CappedRealTime() - m_startedAt < Constants::kCoverMessageDelaySeconds || m_messageToken) return;
  m_messageToken = std::make_shared<char>();
  if (ToastMessage* toast = ToastMessage::instance())
    toast->ShowMessage(ConnectionProblemText(Texts::noAnswerYetText()), m_messageToken);
}

bool CoverTimeout::HasExpired() const {
  return CappedRealTime() - m_startedAt >= Constants::kCoverTimeoutSeconds;
}

}  // namespace Viza
