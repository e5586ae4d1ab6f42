#include "popups/modes/app_review.h"

#include <algorithm>

#include "core/scenes/spotlight.h"
#include "engine/device/preferences.h"
#include "engine/log.h"
#include "online/platform/review_service.h"
#include "popups/modes/review_popup.h"

namespace Viza {

void AppReview::Init() { m_done = Preferences::GetInt(PrefsKey) != 0; }

void AppReview::SetTrigger(int questSequence) {
  const bool isTriggerQuest =
      std::ranges::find(triggerQuestSequences, questSequence) != triggerQuestSequences.end();
  BaseScene* scene = Spotlight::sceneCommand();
  if (!m_done && isTriggerQuest && scene) scene->OpenPopup<ReviewPopup>();
}

void AppReview::GotoReview(std::function<void()> onFinished) {
  m_onFinished = std::move(onFinished);
  if (!m_done)
    StartRoutine(OpenStoreReview(), m_routine);
  else if (m_onFinished)
    m_onFinished();
}

Routine AppReview::OpenStoreReview() {
  PlatformCall step = ReviewService::Instance().RequestDialog();
  co_await step;
  if (step.HasSucceeded()) {
    step = ReviewService::Instance().ShowDialog();
    co_await step;
  }
  if (!step.HasSucceeded()) Log("OnFailed. reason: app reviews aren't available");
  MarkDone();
  if (m_onFinished) m_onFinished();
}

void AppReview::MarkDone() {
  Preferences::SetInt(PrefsKey, 1);
  Preferences::Save();
  m_done = true;
  Log("OnFinished. Saved Done.");
}

}  // namespace Viza
