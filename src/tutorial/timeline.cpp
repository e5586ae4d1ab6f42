#include "tutorial/timeline.h"

#include "engine/clock.h"
#include "engine/world.h"

namespace Viza {

REGISTER_COMPONENT(Timeline);
REGISTER_COMPONENT(TimelineStep);

void Timeline::OnCreated() {
  constexpr float kWaitClipSeconds = 0.1f;
  const auto steps = [](float seconds) {
    return static_cast<int>(std::lround(seconds / World::Current().GetClock().fixedStep));
  };
  int begin = 0;
  for (const SceneObject* object : Object().Children()) {
    const auto* step = object->Get<TimelineStep>();
    const int end = begin + std::max(steps(step->seconds), steps(kWaitClipSeconds));
    m_steps.push_back({begin, end, nullptr});
    for (const SceneObject* child : object->Children()) {
      auto* clip = child->Get<TimelineClip>();
      clip->m_timeline = this;
      clip->m_begin = clip->WaitsForEvent() ? end - steps(kWaitClipSeconds) : begin + steps(clip->from);
      clip->m_end = clip->WaitsForEvent() ? end
                    : clip->seconds > 0   ? clip->m_begin + steps(clip->seconds)
                                          : end + 1;
      if (clip->WaitsForEvent()) m_steps.back().waitClip = clip;
      clip->OnClipCreated();
      m_clips.emplace_back(clip);
    }
    begin = end + 1;
  }
  m_isRunning = true;
}

void Timeline::Evaluate() {
  if (!m_isRunning) return;
  ++m_elapsedFixedSteps;
  const auto isTimeInClip = [this](const TimelineClip& clip) {
    return clip.m_begin < m_elapsedFixedSteps && m_elapsedFixedSteps <= clip.m_end;
  };
  for (const auto& clip : m_clips)  // stops ended clips first, because they may set the time back
    if (clip->m_isPlaying && !isTimeInClip(*clip)) {
      clip->m_isPlaying = false;
      clip->OnClipStop();
    }
  for (const Step& step : m_steps)
    if (m_elapsedFixedSteps == step.begin + 1 && step.waitClip && step.waitClip->IsDone())
      m_elapsedFixedSteps = step.end + 2;  // the first moment of the next step
  for (const auto& clip : m_clips) {
    if (!m_isRunning || !isTimeInClip(*clip)) continue;
    if (!std::exchange(clip->m_isPlaying, true)) clip->OnClipPlay();
    clip->OnClipFrame();
  }
}

void Timeline::Replay(const TimelineClip& clip) {
  if (m_isRunning) m_elapsedFixedSteps -= clip.m_end - clip.m_begin;
}

void Timeline::Stop() {
  if (!std::exchange(m_isRunning, false)) return;
  for (const auto& clip : m_clips)
    if (clip && std::exchange(clip->m_isPlaying, false)) clip->OnClipStop();
}

}  // namespace Viza
