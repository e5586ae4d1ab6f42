#pragma once
#include "battle/core/monsters/mono_installation.h"

namespace Viza {

/// An object that grows when it has reached its place, works for a limited time, and shrinks again.
class TimedInstallation : public MonoInstallation {
 public:
  bool Work(float frameTime) final;

 protected:
  /// Resets the object to its first phase. `end` is the game time at which its work ends, in milliseconds.
  /// Call this from OnInit.
  void Begin(float scaleOnInit, int end);
  bool IsWorking() const { return m_phase == Phase::Working; }
  virtual void RunWorkStep() {}

 private:
  enum class Phase { Flying, Growing, Working, Shrinking, Over };
  // Return true when the phase is over
  bool Grow(float frameTime);
  bool Shrink(float frameTime);
  bool IsWorkTimeOver() const;
  Phase m_phase{};
  int endTimestamp = 0;
};

}  // namespace Viza
