#pragma once
#include <memory>

namespace Viza {

/// Measures how long the player has been waiting, for example behind a spinner. After some seconds,
/// UpdateAndCheckTimeout shows a message about the problem. Later, it returns true.
class CoverTimeout {
 public:
  /// Call this when the wait begins, and when there is progress.
  void Begin();
  /// Call this regularly. Returns whether the player has waited too long.
  bool UpdateAndCheckTimeout();
  /// Removes the message about the problem.
  void HideMessage() { m_notice.reset(); }

 private:
  double m_startedAt = 0;
  std::shared_ptr<char> m_notice;
};

}  // namespace Viza
