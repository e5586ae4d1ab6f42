#include "engine/draw/draw_list.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <ranges>

namespace Engine {

void DrawList::Begin(SDL_Color background) {
  const SDL_Point size = m_sheet.Size();
  m_clip = m_screen = {0, 0, size.x, size.y};
  m_background = background;
  m_strokes.clear();
  m_areas.clear();
  m_openGroup.reset();
  m_changes.Begin(size.x, size.y);
  if (!m_sheet.Stays()) Forget();
}

void DrawList::SetClip(const std::optional<SDL_Rect>& clip) {
  m_clip = m_screen;
  if (clip && !SDL_IntersectRect(&*clip, &m_screen, &m_clip)) m_clip = {};
}

/// Returns a hash of the arguments. Their types must not contain padding.
static std::uint64_t LookOf(const auto&... parts) {
  std::uint64_t look = 0;
  const auto add = [&](const auto& part) {
    std::array<std::uint64_t, (sizeof part + 7) / 8> words{};
    std::memcpy(words.data(), &part, sizeof part);
    for (const std::uint64_t word : words) {
      look = (look ^ word) * 0x9E3779B97F4A7C15;
      look ^= look >> 32;
    }
  };
  (add(parts), ...);
  return look;
}

static SDL_Rect Around(float left, float top, float right, float bottom) {
  const int x = static_cast<int>(std::floor(left)), y = static_cast<int>(std::floor(top));
  return {x, y, static_cast<int>(std::ceil(right)) - x, static_cast<int>(std::ceil(bottom)) - y};
}

static SDL_Rect Around(std::span<const Vec2> points) {
  Vec2 low = points[0], high = low;
  for (const Vec2 point : points) {
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
  }
  return Around(low.x, low.y, high.x, high.y);
}

bool DrawList::IsInSight(Box pixels) const {
  const SDL_Rect area =
      Around(pixels.x - 1, pixels.y - 1, pixels.x + pixels.width + 1, pixels.y + pixels.height + 1);
  return SDL_HasIntersection(&area, &m_clip);
}

void DrawList::Add(const SDL_Rect& area, DrawCommand stroke, std::uint64_t look) {
  SDL_Rect seen;
  if (!SDL_IntersectRect(&area, &m_clip, &seen)) return;
  stroke.isSolid = stroke.isSolid && !m_openGroup;
  m_strokes.push_back(std::move(stroke));
  m_areas.push_back(seen);
  if (m_sheet.Stays()) m_changes.Note(seen, LookOf(look, seen));
}

void DrawList::Copy(const Texture& texture, const SDL_Rect& source, const Corners& corners,
                    const std::array<SDL_Color, 4>& colours, float scale) {
  if (std::ranges::all_of(colours, [](SDL_Color colour) { return colour.a == 0; })) return;
  const bool isUpright = corners[0].y == corners[1].y && corners[0].x == corners[2].x;
  Add(Around(corners),
      {.kind = DrawCommand::Kind::Picture,
       .texture = &texture,
       .source = source,
       .corners = corners,
       .colours = colours,
       .isSolid = texture.isOpaque && isUpright && colours[0].a == 255,
       .scale = scale},
      LookOf(texture.number, source, corners, colours));
}

void DrawList::Fill(const SDL_Rect& target, SDL_Color colour) {
  if (colour.a == 0) return;
  Add(target, {.kind = DrawCommand::Kind::Rectangle, .colours = {colour}, .isSolid = colour.a == 255},
      LookOf(target, colour));
}

void DrawList::Triangles(std::vector<Vec2> points, SDL_Color colour, const Texture* texture,
                         const Corners& corners) {
  if (points.empty() || colour.a == 0) return;
  std::uint64_t look = LookOf(texture ? texture->number : 0, corners, colour);
  for (const Vec2 point : points) look = LookOf(look, point);
  const SDL_Rect area = Around(points);
  Add(area,
      {.kind = DrawCommand::Kind::Triangles,
       .texture = texture,
       .source = texture ? texture->Whole() : SDL_Rect(),
       .corners = corners,
       .colours = {colour},
       .triangles = std::move(points)},
      look);
}

void DrawList::BeginGroup() {
  m_openGroup = m_strokes.size();
  m_strokes.push_back({.kind = DrawCommand::Kind::GroupBegin});
  m_areas.push_back({});
}

void DrawList::EndGroup(std::uint8_t alpha) {
  if (!m_openGroup) return;
  SDL_Rect& area = m_areas[*m_openGroup];
  for (std::size_t i = *m_openGroup + 1; i < m_areas.size(); ++i) SDL_UnionRect(&area, &m_areas[i], &area);
  const std::size_t size = m_strokes.size() - *m_openGroup;
  SetClip({});
  Add(SDL_Rect(area), {.kind = DrawCommand::Kind::GroupEnd, .colours = {SDL_Color{255, 255, 255, alpha}}},
      LookOf(alpha, size));
  m_openGroup.reset();
}

void DrawList::Paint() {
  for (const SDL_Rect& area : m_changes.Compare()) PaintArea(area);
}

static bool Contains(const SDL_Rect& outer, const SDL_Rect& inner) {
  return outer.x <= inner.x && outer.y <= inner.y && outer.x + outer.w >= inner.x + inner.w &&
         outer.y + outer.h >= inner.y + inner.h;
}
static bool Meet(const SDL_Rect& a, const SDL_Rect& b) {
  return a.x < b.x + b.w && b.x < a.x + a.w && a.y < b.y + b.h && b.y < a.y + a.h;
}

void DrawList::PaintArea(const SDL_Rect& area) {
  m_shown.clear();
  bool isFilled = false;  // whether an opaque stroke covers the whole area
  for (std::size_t i = m_strokes.size(); i-- > 0 && !isFilled;) {
    if (!Meet(m_areas[i], area)) continue;
    m_shown.push_back(i);
    isFilled = m_strokes[i].isSolid && Contains(m_areas[i], area);
  }
  if (!isFilled) m_sheet.Paint({.kind = DrawCommand::Kind::Rectangle, .colours = {m_background}}, area);
  for (const std::size_t i : m_shown | std::views::reverse) {
    SDL_Rect seen;
    if (SDL_IntersectRect(&m_areas[i], &area, &seen)) m_sheet.Paint(m_strokes[i], seen);
  }
}

}  // namespace Engine
