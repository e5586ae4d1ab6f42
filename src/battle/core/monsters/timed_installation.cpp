#include "battle/core/monsters/timed_installation.h"

#include "battle/core/battle.h"
#include "rules/constants/battle.h"

namespace Viza {

void TimedInstallation::Begin(float scaleOnInit, int end) {
  scale = scaleOnInit;
  endTimestamp = end;
  m_phase = Phase::Flying;
}

static float ApproachScale(float scale, float target, float frameTime) {
  return scale +
         (target - scale) * std::clamp(frameTime / Constants::blockInstallationCreationTime, 0.0f, 1.0f);
}
bool TimedInstallation::Grow(float frameTime) {
  if (NeedStartingAnimation() && scale <= 0.95f) {
    scale = ApproachScale(scale, 1, frameTime);
    return false;
  }
  scale = 1;
  return true;
}
bool TimedInstallation::Shrink(float frameTime) {
  constexpr float kMinScale = 0.05f;
  if (scale < 5 * kMinScale) return true;
  scale = ApproachScale(scale, kMinScale, frameTime);
  return false;
}
bool TimedInstallation::IsWorkTimeOver() const { return GetBattle().MillisecondsSince(endTimestamp) >= 0; }

/// Runs the current phase. When it ends, the next one begins in the same step. Returns false after the last
/// phase.
bool TimedInstallation::Work(float frameTime) {
  if (m_phase == Phase::Flying && MoveToTarget(frameTime)) m_phase = Phase::Growing;
  if (m_phase == Phase::Growing && Grow(frameTime)) m_phase = Phase::Working;
  if (m_phase == Phase::Working) {
    RunWorkStep();
    if (IsWorkTimeOver()) m_phase = Phase::Shrinking;
  }
  if (m_phase == Phase::Shrinking && Shrink(frameTime)) {
    m_phase = Phase::Over;
    Finish();
  }
  return m_phase != Phase::Over;
}

}  // namespace Viza
