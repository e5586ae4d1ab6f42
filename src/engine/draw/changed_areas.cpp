#include "engine/draw/changed_areas.h"

#include <algorithm>

namespace Engine {

void ChangedAreas::BeginFrame(int width, int height) {
  if (width != m_screen.w || height != m_screen.h) ForgetLastFrame();
  m_screen = {0, 0, width, height};
  m_columns = (width + kTileSidePixels - 1) / kTileSidePixels;
  m_rows = (height + kTileSidePixels - 1) / kTileSidePixels;
  m_tileHashes.assign(static_cast<std::size_t>(m_columns * m_rows), 0);
}

ChangedAreas::TileRange ChangedAreas::TilesUnder(const SDL_Rect& area) const {
  SDL_Rect visibleArea;
  if (!SDL_IntersectRect(&area, &m_screen, &visibleArea)) return {};
  return {visibleArea.x / kTileSidePixels, visibleArea.y / kTileSidePixels,
          (visibleArea.x + visibleArea.w - 1) / kTileSidePixels + 1,
          (visibleArea.y + visibleArea.h - 1) / kTileSidePixels + 1};
}

void ChangedAreas::RecordPainting(const SDL_Rect& area, std::uint64_t hash) {
  const TileRange tiles = TilesUnder(area);
  for (int row = tiles.top; row < tiles.bottom; ++row) {
    for (int column = tiles.left; column < tiles.right; ++column) {
      std::uint64_t& tileHash = m_tileHashes[static_cast<std::size_t>(row * m_columns + column)];
      tileHash = (tileHash ^ hash) * 0x9E3779B97F4A7C15;
      tileHash ^= tileHash >> 32;
    }
  }
}

const std::vector<SDL_Rect>& ChangedAreas::CompareAndSaveFrame() {
  m_changedAreas.clear();
  if (m_lastTileHashes.size() != m_tileHashes.size()) {
    m_changedAreas.push_back(m_screen);
  } else {
    m_isTileChanged.resize(m_tileHashes.size());
    std::ranges::transform(m_tileHashes, m_lastTileHashes, m_isTileChanged.begin(), std::not_equal_to{});
    JoinChangedTiles();
  }
  m_lastTileHashes.swap(m_tileHashes);
  return m_changedAreas;
}

/// Joins neighbouring changed tiles of a row into one area. Then joins this area with the area above if both
/// have the same left and right edges.
void ChangedAreas::JoinChangedTiles() {
  // The largest gap of unchanged tiles within an area. Painting them again is cheaper than a separate area.
  static constexpr int kMaxGapTiles = 2;
  for (int row = 0; row < m_rows; ++row) {
    for (int column = 0; column < m_columns; ++column) {
      const auto isChanged = m_isTileChanged.begin() + row * m_columns;
      if (!isChanged[column]) continue;
      int end = column + 1;
      for (int next = end; next < m_columns && next <= end + kMaxGapTiles; ++next)
        if (isChanged[next]) end = next + 1;
      const SDL_Rect run{column * kTileSidePixels, row * kTileSidePixels,
                         std::min((end - column) * kTileSidePixels, m_screen.w - column * kTileSidePixels),
                         std::min(kTileSidePixels, m_screen.h - row * kTileSidePixels)};
      const auto above = std::ranges::find_if(m_changedAreas, [&](const SDL_Rect& area) {
        return area.x == run.x && area.w == run.w && area.y + area.h == run.y;
      });
      if (above != m_changedAreas.end()) {
        above->h += run.h;
      } else {
        m_changedAreas.push_back(run);
      }
      column = end;
    }
  }
}

}  // namespace Engine
