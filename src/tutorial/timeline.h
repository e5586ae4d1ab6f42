#pragma once
#include <vector>

#include "engine/component_type.h"

namespace Viza {

class TimelineClip;

/// Plays a script of steps, each with its clips. Time only passes when `Evaluate` is called. A clip can hold
/// the timeline by repeating itself.
class Timeline : public Component {
 public:
  void OnCreated() override;
  /// Advances the time by one fixed step, and updates the clips.
  void Evaluate();
  /// Ends the timeline and all clips that are playing.
  void Stop();
  bool IsRunning() const { return m_isRunning; }

  /// Turns the time back by the length of this clip, which has just ended. Other clips within that time are
  /// repeated too.
  void Replay(const TimelineClip& clip);

 private:
  /// `begin` and `end` are times on the timeline, in fixed steps of the game's clock.
  struct Step {
    int begin, end;
    Ref<TimelineClip> waitClip;
  };
  std::vector<Step> m_steps;
  std::vector<Ref<TimelineClip>> m_clips;
  int m_elapsedFixedSteps = 0;
  bool m_isRunning = false;
  COMPONENT(Timeline, Component)
};

/// A step of the script. Its clips are its child objects.
class TimelineStep : public Component {
 public:
  float seconds = 0.1f;
  COMPONENT(TimelineStep, Component, seconds)
};

class TimelineClip : public Component {
 public:
  virtual void OnClipCreated() {}  // called when the timeline is created
  virtual void OnClipPlay() {}
  virtual void OnClipFrame() {}  // called by each `Evaluate` while the clip plays
  virtual void OnClipStop() {}
  /// Whether the clip holds its step until something has happened. The timeline places such a clip at the end
  /// of the step.
  virtual bool WaitsForEvent() const { return false; }
  /// Whether the event for which the clip waits has already happened. If this is true when the clip's step
  /// begins, the whole step is skipped.
  virtual bool IsDone() const { return false; }

  bool IsPlaying() const { return m_isPlaying; }
  Timeline* GetTimeline() const { return m_timeline.Get(); }

 protected:
  // The clip begins `from` seconds after the start of its step and lasts `seconds`. If `seconds` is 0, it
  // lasts until the end of the step.
  float from = 0, seconds = 0;

 private:
  friend class Timeline;
  Ref<Timeline> m_timeline;
  int m_begin = 0, m_end = 0;
  bool m_isPlaying = false;
  COMPONENT(TimelineClip, Component, from, seconds)
};

/// A clip that acts only once, even if the timeline repeats it.
class OneShotClip : public TimelineClip {
 public:
  void OnClipFrame() override {
    if (!std::exchange(isClipPlayed, true)) Act();
  }

 protected:
  virtual void Act() = 0;

 private:
  bool isClipPlayed = false;
  COMPONENT(OneShotClip, TimelineClip)
};

}  // namespace Viza
