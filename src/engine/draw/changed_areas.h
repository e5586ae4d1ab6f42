#pragma once
#include <SDL_rect.h>

#include <cstdint>
#include <vector>

#include "engine/using_engine.h"

namespace Engine {

/// Finds the parts of the screen that differ from the last frame. The screen is divided into tiles. A tile
/// has changed if other things were painted on it, or in another order.
class ChangedAreas {
 public:
  void BeginFrame(int width, int height);
  /// Records that something is painted on this area. Call it in the order of painting. `hash` is a hash of
  /// the thing's look and position.
  void RecordPainting(const SDL_Rect& area, std::uint64_t hash);
  /// Returns the areas that have changed since the last frame, as a few rectangles that don't overlap. Saves
  /// this frame for the next comparison.
  const std::vector<SDL_Rect>& CompareAndSaveFrame();
  const std::vector<SDL_Rect>& LastChanges() const { return m_changedAreas; }
  /// Forgets the last frame, so that the next comparison returns the whole screen.
  void ForgetLastFrame() { m_lastTileHashes.clear(); }

 private:
  static constexpr int kTileSidePixels = 32;
  struct TileRange {
    int left, top, right, bottom;  // right and bottom are exclusive
  };
  TileRange TilesUnder(const SDL_Rect& area) const;
  void JoinChangedTiles();

  SDL_Rect m_screen{};
  int m_columns = 0, m_rows = 0;
  std::vector<std::uint64_t> m_tileHashes, m_lastTileHashes;  // hashes of the tiles, row by row
  std::vector<char> m_isTileChanged;
  std::vector<SDL_Rect> m_changedAreas;
};

}  // namespace Engine
