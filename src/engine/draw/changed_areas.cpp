#include "engine/draw/changed_areas.h"

#include <algorithm>

namespace Engine {

void ChangedAreas::Begin(int width, int height) {
  if (width != m_screen.w || height != m_screen.h) Forget();
  m_screen = {0, 0, width, height};
  m_columns = (width + kTile - 1) / kTile;
  m_rows = (height + kTile - 1) / kTile;
  m_now.assign(static_cast<std::size_t>(m_columns * m_rows), 0);
}

ChangedAreas::Tiles ChangedAreas::Under(const SDL_Rect& area) const {
  SDL_Rect seen;
  if (!SDL_IntersectRect(&area, &m_screen, &seen)) return {};
  return {seen.x / kTile, seen.y / kTile, (seen.x + seen.w - 1) / kTile + 1,
          (seen.y + seen.h - 1) / kTile + 1};
}

void ChangedAreas::Note(const SDL_Rect& area, std::uint64_t what) {
  const Tiles tiles = Under(area);
  for (int row = tiles.top; row < tiles.bottom; ++row) {
    for (int column = tiles.left; column < tiles.right; ++column) {
      std::uint64_t& tile = m_now[static_cast<std::size_t>(row * m_columns + column)];
      tile = (tile ^ what) * 0x9E3779B97F4A7C15;
      tile ^= tile >> 32;
    }
  }
}

const std::vector<SDL_Rect>& ChangedAreas::Compare() {
  m_areas.clear();
  if (m_last.size() != m_now.size()) {
    m_areas.push_back(m_screen);
  } else {
    m_changed.resize(m_now.size());
    std::ranges::transform(m_now, m_last, m_changed.begin(), std::not_equal_to{});
    Collect();
  }
  m_last.swap(m_now);
  return m_areas;
}

/// Joins neighbouring changed tiles of a row into one area. Then joins this area with the area above if both
/// have the same left and right edges.
void ChangedAreas::Collect() {
  // The largest gap of unchanged tiles within an area. Painting them again is cheaper than a separate area.
  static constexpr int kWorthAGap = 2;
  for (int row = 0; row < m_rows; ++row) {
    for (int column = 0; column < m_columns; ++column) {
      const auto tiles = m_changed.begin() + row * m_columns;
      if (!tiles[column]) continue;
      int end = column + 1;
      for (int next = end; next < m_columns && next <= end + kWorthAGap; ++next)
        if (tiles[next]) end = next + 1;
      const SDL_Rect run{column * kTile, row * kTile,
                         std::min((end - column) * kTile, m_screen.w - column * kTile),
                         std::min(kTile, m_screen.h - row * kTile)};
      const auto above = std::ranges::find_if(m_areas, [&](const SDL_Rect& area) {
        return area.x == run.x && area.w == run.w && area.y + area.h == run.y;
      });
      if (above != m_areas.end()) {
        above->h += run.h;
      } else {
        m_areas.push_back(run);
      }
      column = end;
    }
  }
}

}  // namespace Engine
