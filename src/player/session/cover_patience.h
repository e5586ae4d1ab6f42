#pragma once
#include <memory>

namespace Viza {

/// How long a player has waited before a covered screen. It tells him after some seconds what is wrong; soon
/// it is time to offer him a way on.
class CoverPatience {
 public:
  /// The cover has come, or something has moved behind it.
  void Begin();
  /// Asked in each frame of the cover: whether a way on is due.
  bool IsOver();
  /// What he was told isn't true any more.
  void End() { m_notice.reset(); }

 private:
  double m_begin = 0;
  std::shared_ptr<char> m_notice;
};

}  // namespace Viza
