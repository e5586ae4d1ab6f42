#pragma once

namespace Viza {

/// A panel that opens over a battle or its result, such as the chat or the information about a tower. Escape
/// and the end of the battle close it.
struct IBattlePanel {
  virtual void Close() = 0;

 protected:
  ~IBattlePanel() = default;
};

}  // namespace Viza
