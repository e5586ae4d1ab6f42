#include "engine/draw/draw_list.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <ranges>

namespace Engine {

void DrawList::BeginFrame(SDL_Color background) {
  const SDL_Point size = m_target.Size();
  m_clip = m_screen = {0, 0, size.x, size.y};
  m_background = background;
  m_commands.clear();
  m_commandAreas.clear();
  m_openGroupIndex.reset();
  m_changedAreas.BeginFrame(size.x, size.y);
  if (!m_target.KeepsLastFrame()) ForgetLastFrame();
}

void DrawList::SetClip(const std::optional<SDL_Rect>& clip) {
  m_clip = m_screen;
  if (clip && !SDL_IntersectRect(&*clip, &m_screen, &m_clip)) m_clip = {};
}

/// Returns a hash of the arguments. Their types must not contain padding.
static std::uint64_t HashOfValues(const auto&... parts) {
  std::uint64_t hash = 0;
  const auto add = [&](const auto& part) {
    std::array<std::uint64_t, (sizeof part + 7) / 8> words{};
    std::memcpy(words.data(), &part, sizeof part);
    for (const std::uint64_t word : words) {
      hash = (hash ^ word) * 0x9E3779B97F4A7C15;
      hash ^= hash >> 32;
    }
  };
  (add(parts), ...);
  return hash;
}

static SDL_Rect PixelsAround(float left, float top, float right, float bottom) {
  const int x = static_cast<int>(std::floor(left)), y = static_cast<int>(std::floor(top));
  return {x, y, static_cast<int>(std::ceil(right)) - x, static_cast<int>(std::ceil(bottom)) - y};
}

static SDL_Rect PixelsAround(std::span<const Vec2> points) {
  Vec2 low = points[0], high = low;
  for (const Vec2 point : points) {
    low = {std::min(low.x, point.x), std::min(low.y, point.y)};
    high = {std::max(high.x, point.x), std::max(high.y, point.y)};
  }
  return PixelsAround(low.x, low.y, high.x, high.y);
}

bool DrawList::IsVisible(Box pixels) const {
  const SDL_Rect area =
      PixelsAround(pixels.x - 1, pixels.y - 1, pixels.x + pixels.width + 1, pixels.y + pixels.height + 1);
  return SDL_HasIntersection(&area, &m_clip);
}

void DrawList::Add(const SDL_Rect& area, DrawCommand command, std::uint64_t hash) {
  SDL_Rect visibleArea;
  if (!SDL_IntersectRect(&area, &m_clip, &visibleArea)) return;
  command.isOpaque = command.isOpaque && !m_openGroupIndex;
  m_commands.push_back(std::move(command));
  m_commandAreas.push_back(visibleArea);
  if (m_target.KeepsLastFrame()) m_changedAreas.RecordPainting(visibleArea, HashOfValues(hash, visibleArea));
}

void DrawList::AddPicture(const Texture& texture, const SDL_Rect& source, const Corners& corners,
                          const std::array<SDL_Color, 4>& colours, float scale) {
  if (std::ranges::all_of(colours, [](SDL_Color colour) { return colour.a == 0; })) return;
  const bool isUpright = corners[0].y == corners[1].y && corners[0].x == corners[2].x;
  Add(PixelsAround(corners),
      {.kind = DrawCommand::Kind::Picture,
       .texture = &texture,
       .sourceRect = source,
       .corners = corners,
       .colours = colours,
       .isOpaque = texture.isOpaque && isUpright && colours[0].a == 255,
       .scale = scale},
      HashOfValues(texture.id, source, corners, colours));
}

void DrawList::AddRectangle(const SDL_Rect& target, SDL_Color colour) {
  if (colour.a == 0) return;
  Add(target, {.kind = DrawCommand::Kind::Rectangle, .colours = {colour}, .isOpaque = colour.a == 255},
      HashOfValues(target, colour));
}

void DrawList::AddTriangles(std::vector<Vec2> points, SDL_Color colour, const Texture* texture,
                            const Corners& corners) {
  if (points.empty() || colour.a == 0) return;
  std::uint64_t hash = HashOfValues(texture ? texture->id : 0, corners, colour);
  for (const Vec2 point : points) hash = HashOfValues(hash, point);
  const SDL_Rect area = PixelsAround(points);
  Add(area,
      {.kind = DrawCommand::Kind::Triangles,
       .texture = texture,
       .sourceRect = texture ? texture->FullRect() : SDL_Rect(),
       .corners = corners,
       .colours = {colour},
       .triangles = std::move(points)},
      hash);
}

void DrawList::BeginGroup() {
  m_openGroupIndex = m_commands.size();
  m_commands.push_back({.kind = DrawCommand::Kind::GroupBegin});
  m_commandAreas.push_back({});
}

void DrawList::EndGroup(std::uint8_t alpha) {
  if (!m_openGroupIndex) return;
  SDL_Rect& area = m_commandAreas[*m_openGroupIndex];
  for (std::size_t i = *m_openGroupIndex + 1; i < m_commandAreas.size(); ++i)
    SDL_UnionRect(&area, &m_commandAreas[i], &area);
  const std::size_t size = m_commands.size() - *m_openGroupIndex;
  SetClip({});
  Add(SDL_Rect(area), {.kind = DrawCommand::Kind::GroupEnd, .colours = {SDL_Color{255, 255, 255, alpha}}},
      HashOfValues(alpha, size));
  m_openGroupIndex.reset();
}

void DrawList::Paint() {
  for (const SDL_Rect& area : m_changedAreas.CompareAndSaveFrame()) PaintArea(area);
}

static bool Contains(const SDL_Rect& outer, const SDL_Rect& inner) {
  return outer.x <= inner.x && outer.y <= inner.y && outer.x + outer.w >= inner.x + inner.w &&
         outer.y + outer.h >= inner.y + inner.h;
}
static bool Overlaps(const SDL_Rect& a, const SDL_Rect& b) {
  return a.x < b.x + b.w && b.x < a.x + a.w && a.y < b.y + b.h && b.y < a.y + a.h;
}

void DrawList::PaintArea(const SDL_Rect& area) {
  m_visibleCommands.clear();
  bool isAreaCovered = false;  // whether an opaque command covers the whole area
  for (std::size_t i = m_commands.size(); i-- > 0 && !isAreaCovered;) {
    if (!Overlaps(m_commandAreas[i], area)) continue;
    m_visibleCommands.push_back(i);
    isAreaCovered = m_commands[i].isOpaque && Contains(m_commandAreas[i], area);
  }
  if (!isAreaCovered) m_target.Paint({.kind = DrawCommand::Kind::Rectangle, .colours = {m_background}}, area);
  for (const std::size_t i : m_visibleCommands | std::views::reverse) {
    SDL_Rect visibleArea;
    if (SDL_IntersectRect(&m_commandAreas[i], &area, &visibleArea))
      m_target.Paint(m_commands[i], visibleArea);
  }
}

}  // namespace Engine
