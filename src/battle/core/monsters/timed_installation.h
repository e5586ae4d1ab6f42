#pragma once
#include "battle/core/monsters/mono_installation.h"

namespace Viza {

/// Grows where it lands, works until its time is over, and shrinks away.
class TimedInstallation : public MonoInstallation {
 public:
  bool Work(float frameTime) final;

 protected:
  /// To be called when the kind has read its data.
  void Begin(float scaleOnInit, int end);
  bool IsWorking() const { return m_phase == Phase::Working; }
  virtual void WorkStep() {}

 private:
  enum class Phase { Flying, Growing, Working, Shrinking, Over };
  bool Grow(float frameTime);
  bool Shrink(float frameTime);
  bool IsOver() const;
  Phase m_phase{};
  int endTimestamp = 0;
};

}  // namespace Viza
