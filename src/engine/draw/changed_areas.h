#pragma once
#include <SDL_rect.h>

#include <cstdint>
#include <vector>

#include "engine/in_game.h"

namespace Engine {

/// Which parts of a screen differ from the last frame, in tiles: a tile has changed when other things were
/// painted on it, or in another order.
class ChangedAreas {
 public:
  void Begin(int width, int height);
  /// In the order of painting. `what` is the same only for what looks the same.
  void Note(const SDL_Rect& area, std::uint64_t what);
  /// What has changed since the last frame, as few rectangles that don't overlap. Keeps this frame for the
  /// next comparison.
  const std::vector<SDL_Rect>& Compare();
  const std::vector<SDL_Rect>& Found() const { return m_areas; }
  /// The screen has lost what was painted on it.
  void Forget() { m_last.clear(); }

 private:
  static constexpr int kTile = 32;
  struct Tiles {
    int left, top, right, bottom;  // the last ones are outside
  };
  Tiles Under(const SDL_Rect& area) const;
  void Collect();

  SDL_Rect m_screen{};
  int m_columns = 0, m_rows = 0;
  std::vector<std::uint64_t> m_now, m_last;  // row by row
  std::vector<char> m_changed;
  std::vector<SDL_Rect> m_areas;
};

}  // namespace Engine
