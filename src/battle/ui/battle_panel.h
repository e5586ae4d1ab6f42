#pragma once

namespace Viza {

/// What opens over a battle for a look or a word. A touch beside it closes it, and so do Escape and the
/// battle's end.
struct IBattlePanel {
  virtual void Close() = 0;

 protected:
  ~IBattlePanel() = default;
};

}  // namespace Viza
