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

void CoverTimeout::Update() {
  if (IsReplyArriving()) Begin();  // a large reply takes time on a slow connection
  if (Now() - m_startedAt < Constants::kCoverMessageDelaySeconds || m_notice) return;
  m_notice = std::make_shared<char>();
  if (ToastMessage* toast = ToastMessage::instance())
    toast->ShowMessage(ConnectionProblemText(Texts::noAnswerYetText()), m_notice);
}

bool CoverTimeout::HasExpired() const { return Now() - m_startedAt >= Constants::kCoverTimeoutSeconds; }

}  // namespace Viza
