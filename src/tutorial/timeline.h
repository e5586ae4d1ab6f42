#pragma once
#include <vector>

#include "engine/component_type.h"

namespace Viza {

class TimelineClip;

/// Plays a script told in steps, each with its clips. Its time passes only where `Evaluate` is called, and a
/// clip may hold it back by playing its own length again.
class Timeline : public Component {
 public:
  void OnCreated() override;
  /// One fixed step further.
  void Evaluate();
  /// Ends all clips that play.
  void Stop();
  bool IsValid() const { return m_isValid; }

  /// From inside a clip that has just ended: it plays again, and with it whatever lies within its time.
  void Replay(const TimelineClip& clip);

 private:
  /// Times are in fixed steps.
  struct Step {
    int begin, end;
    Ref<TimelineClip> wait;
  };
  std::vector<Step> m_steps;
  std::vector<Ref<TimelineClip>> m_clips;  // in the order of the script
  int m_time = 0;
  bool m_isValid = false;
  COMPONENT(Timeline, Component)
};

/// What belongs together: its clips begin with it.
class TimelineStep : public Component {
 public:
  float seconds = 0.1f;
  COMPONENT(TimelineStep, Component, seconds)
};

/// One thing that happens on a timeline.
class TimelineClip : public Component {
 public:
  virtual void OnClipCreated() {}  // when the timeline is built
  virtual void OnClipPlay() {}
  virtual void OnClipFrame() {}  // in each evaluation while it plays
  virtual void OnClipStop() {}
  /// Holds its step until something has happened. It lies in the step's last moments and ends before all
  /// others of the step, so that they go on undisturbed when it plays again.
  virtual bool Waits() const { return false; }
  /// What it waits for has happened before its step has begun: nothing of the step is shown, for it would
  /// come too late.
  virtual bool IsDone() const { return false; }

  bool IsPlaying() const { return m_isPlaying; }
  Timeline* GetTimeline() const { return m_timeline.Get(); }

 protected:
  float from = 0, seconds = 0;  // after its step has begun; 0 seconds: it lasts as long as the step

 private:
  friend class Timeline;
  Ref<Timeline> m_timeline;
  int m_begin = 0, m_end = 0;
  bool m_isPlaying = false;
  COMPONENT(TimelineClip, Component, from, seconds)
};

/// Something that happens once, however often the timeline comes by.
class OnceClip : public TimelineClip {
 public:
  void OnClipFrame() override {
    if (!std::exchange(isClipPlayed, true)) Act();
  }

 protected:
  virtual void Act() = 0;

 private:
  bool isClipPlayed = false;
  COMPONENT(OnceClip, TimelineClip)
};

}  // namespace Viza
