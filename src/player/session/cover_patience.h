#pragma once
#include <memory>

namespace Viza {

/// Measures how long the player has been waiting while a cover hides the screen. After some seconds, shows
/// what is wrong. Later, the caller should offer an alternative to waiting.
class CoverPatience {
 public:
  /// Call this when the cover appears, or when there is progress behind it.
  void Begin();
  /// Call this regularly. Returns whether to offer an alternative to waiting.
  bool IsOver();
  /// Removes the message about the problem.
  void End() { m_notice.reset(); }

 private:
  double m_begin = 0;
  std::shared_ptr<char> m_notice;
};

}  // namespace Viza
