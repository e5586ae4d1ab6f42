#include "widgets/goods/pending_cover.h"

namespace Viza {

REGISTER_COMPONENT(PendingCover);

void PendingCover::SetPending(bool pending) {
  constexpr float kDarkAlpha = 0.5f, kSeconds = 0.3f;
  if (!pending && !m_isPending) return;
  m_fading.Cancel();  // otherwise the end of an earlier fade would unlock an offer that is pending again
  if (!m_isPending) colour = kBlack.WithAlpha(0);
  m_isPending = true;
  Object().SetActive(true);
  m_fading =
      TweenValue(Object(), colour.a, pending ? kDarkAlpha : 0, [this](float alpha) { colour.a = alpha; },
                 {.seconds = kSeconds, .onEnd = [this, pending] {
                    m_isPending = pending;
                    Object().SetActive(pending);
                  }});
}

}  // namespace Viza
