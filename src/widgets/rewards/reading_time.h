#pragma once

namespace Viza {

/// Keeps what has just been revealed in sight until it could be read: a second tap, made in impatience, was
/// meant for something else.
class ReadingTime {
 public:
  void Begin(float seconds);
  bool IsOver() const;

 private:
  double m_end = 0;  // of the game's time
};

}  // namespace Viza
