#pragma once

namespace Viza {

/// Gives the player time to read what has just been revealed. Callers ignore taps until `IsOver` returns
/// true, because these taps were probably meant for something else.
class MinimumDisplayTime {
 public:
  void Begin(float seconds);
  bool IsOver() const;

 private:
  double m_end = 0;  // in seconds of Clock::GameTime
};

}  // namespace Viza
