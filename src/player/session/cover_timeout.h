#pragma once
#include <memory>

namespace Viza {

/// Measures how long the player has been waiting, for example behind a spinner. After some seconds, Update
/// shows a message about the problem. Later, the timeout expires.
class CoverTimeout {
 public:
  /// Call this when the wait begins, and when there is progress.
  void Restart();
  /// Call this regularly. Starts the wait again while a reply arrives, and shows the message when it is due.
  void Update();
  /// Whether the player has waited too long.
  bool HasExpired() const;
  /// Removes the message about the problem.
  void HideMessage() { m_messageToken.reset(); }

 private:
  double m_startedAt = 0;
  std::shared_ptr<char> m_messageToken;
};

}  // namespace Viza
