#include "engine/draw/strokes.h"

#include <cmath>
#include <string_view>

#include "engine/draw/sdl_shapes.h"

namespace Engine {

Strokes::Strokes(SDL_Renderer* renderer) : m_renderer(renderer), m_isSlow(IsSoftware(renderer)) {}

Strokes::~Strokes() {
  if (m_group) SDL_DestroyTexture(m_group);
}

void Strokes::Begin(SDL_Color background) {
  SDL_GetRendererOutputSize(m_renderer, &m_screen.w, &m_screen.h);
  m_clip = m_screen;
  m_background = background;
  m_strokes.clear();
  m_corners.clear();
  m_triangles.clear();
  m_openGroup.reset();
  m_changes.Begin(m_screen.w, m_screen.h);
}

void Strokes::SetClip(const std::optional<SDL_Rect>& clip) {
  m_clip = m_screen;
  if (clip && !SDL_IntersectRect(&*clip, &m_screen, &m_clip)) m_clip = {};
}

/// None of these types has gaps between its members.
static std::uint64_t LookOf(const auto&... parts) {
  std::uint64_t look = 0;
  const auto add = [&](const auto& part) {
    const std::string_view bytes(reinterpret_cast<const char*>(&part), sizeof part);
    look = (look + std::hash<std::string_view>{}(bytes)) * 0x9E3779B97F4A7C15;
  };
  (add(parts), ...);
  return look;
}

static SDL_Rect Around(float left, float top, float right, float bottom) {
  const int x = static_cast<int>(std::floor(left)), y = static_cast<int>(std::floor(top));
  return {x, y, static_cast<int>(std::ceil(right)) - x, static_cast<int>(std::ceil(bottom)) - y};
}

bool Strokes::IsInSight(Box pixels) const {
  const SDL_Rect area =
      Around(pixels.x - 1, pixels.y - 1, pixels.x + pixels.width + 1, pixels.y + pixels.height + 1);
  return SDL_HasIntersection(&area, &m_clip);
}

void Strokes::Add(const Stroke& stroke, std::uint64_t look) {
  SDL_Rect area;
  if (!SDL_IntersectRect(&stroke.area, &m_clip, &area)) return;
  m_strokes.push_back(stroke);
  m_strokes.back().area = area;
  if (m_isSlow) m_changes.Note(area, LookOf(look, area));
}

void Strokes::Copy(SDL_Texture* texture, const SDL_Rect& source, const SDL_FRect& target,
                   const Manner& manner) {
  if (manner.colour.a == 0) return;
  SDL_Rect area = Around(target.x, target.y, target.x + target.w, target.y + target.h);
  if (manner.degrees != 0) {
    const float x = target.x + target.w / 2, y = target.y + target.h / 2;
    const float reach = std::hypot(target.w, target.h) / 2 + 1;
    area = Around(x - reach, y - reach, x + reach, y + reach);
  }
  Add({.kind = Kind::Picture,
       .area = area,
       .texture = texture,
       .source = source,
       .target = target,
       .manner = manner},
      LookOf(NumberOf(texture), source, target, manner.colour, manner.blend, manner.degrees, manner.flip));
  // A part of a stretched picture is stretched a little differently.
  const bool isStretched = area.w != source.w || area.h != source.h;
  if (m_isSlow && isStretched && manner.degrees == 0 && manner.flip == SDL_FLIP_NONE) {
    if (SDL_IntersectRect(&area, &m_clip, &area)) m_changes.KeepWhole(area);
  }
}

void Strokes::Fill(const SDL_Rect& target, SDL_Color colour) {
  if (colour.a == 0) return;
  Add({.kind = Kind::Rectangle, .area = target, .manner = {colour}}, LookOf(target, colour));
}

void Strokes::Triangles(SDL_Texture* texture, std::span<const SDL_Vertex> corners,
                        std::span<const int> triangles) {
  const bool isSeen =
      std::ranges::any_of(corners, [](const SDL_Vertex& corner) { return corner.color.a > 0; });
  if (triangles.empty() || !isSeen) return;
  SDL_FPoint low = corners[0].position, high = low;
  std::uint64_t look = LookOf(NumberOf(texture));
  for (const SDL_Vertex& corner : corners) {
    low = {std::min(low.x, corner.position.x), std::min(low.y, corner.position.y)};
    high = {std::max(high.x, corner.position.x), std::max(high.y, corner.position.y)};
    look = LookOf(look, corner);
  }
  Add({.kind = Kind::Triangles,
       .area = Around(low.x - 1, low.y - 1, high.x + 1, high.y + 1),
       .texture = texture,
       .corners = {m_corners.size(), corners.size()},
       .triangles = {m_triangles.size(), triangles.size()}},
      look);
  m_corners.insert(m_corners.end(), corners.begin(), corners.end());
  m_triangles.insert(m_triangles.end(), triangles.begin(), triangles.end());
}

void Strokes::BeginGroup() {
  m_openGroup = m_strokes.size();
  m_strokes.push_back({.kind = Kind::GroupBegin, .area = {}});
}

void Strokes::EndGroup(std::uint8_t alpha) {
  if (!m_openGroup) return;
  Stroke& begin = m_strokes[*m_openGroup];
  for (std::size_t i = *m_openGroup + 1; i < m_strokes.size(); ++i)
    SDL_UnionRect(&begin.area, &m_strokes[i].area, &begin.area);
  const std::size_t size = m_strokes.size() - *m_openGroup;
  SetClip({});
  Add({.kind = Kind::GroupEnd, .area = begin.area, .manner = {{255, 255, 255, alpha}}}, LookOf(alpha, size));
  m_openGroup.reset();
}

void Strokes::Paint() {
  if (m_isSlow) {
    for (const SDL_Rect& area : m_changes.Find()) PaintArea(area);
  } else {
    PaintArea(m_screen);
  }
  SDL_RenderSetClipRect(m_renderer, nullptr);
}

static bool Contains(const SDL_Rect& outer, const SDL_Rect& inner) {
  SDL_Rect both;
  return SDL_IntersectRect(&outer, &inner, &both) && SDL_RectEquals(&both, &inner);
}

/// Nothing shows through the last one that fills the area.
std::size_t Strokes::FirstToShow(const SDL_Rect& area) const {
  bool inGroup = false;
  for (std::size_t i = m_strokes.size(); i-- > 0;) {
    const Stroke& stroke = m_strokes[i];
    if (stroke.kind == Kind::GroupEnd) inGroup = true;
    if (stroke.kind == Kind::GroupBegin) inGroup = false;
    const Manner& manner = stroke.manner;
    const bool isSolid =
        stroke.kind == Kind::Rectangle
            ? manner.colour.a == 255
            : stroke.kind == Kind::Picture && manner.blend == SDL_BLENDMODE_NONE && manner.degrees == 0;
    if (isSolid && !inGroup && Contains(stroke.area, area)) return i;
  }
  return 0;
}

void Strokes::PaintArea(const SDL_Rect& area) {
  SDL_RenderSetClipRect(m_renderer, &area);
  SDL_SetRenderDrawBlendMode(m_renderer, SDL_BLENDMODE_NONE);
  SDL_SetRenderDrawColor(m_renderer, m_background.r, m_background.g, m_background.b, 255);
  SDL_RenderFillRect(m_renderer, &area);
  SDL_SetRenderDrawBlendMode(m_renderer, SDL_BLENDMODE_BLEND);
  for (std::size_t i = FirstToShow(area); i < m_strokes.size(); ++i) {
    SDL_Rect seen;
    if (SDL_IntersectRect(&m_strokes[i].area, &area, &seen)) PaintStroke(m_strokes[i], seen);
  }
}

void Strokes::PaintStroke(const Stroke& stroke, const SDL_Rect& seen) {
  const auto& [colour, blend, degrees, flip] = stroke.manner;
  switch (stroke.kind) {
    case Kind::Picture:
      SDL_RenderSetClipRect(m_renderer, &seen);
      SDL_SetTextureColorMod(stroke.texture, colour.r, colour.g, colour.b);
      SDL_SetTextureAlphaMod(stroke.texture, colour.a);
      SDL_SetTextureBlendMode(stroke.texture, blend);
      if (degrees == 0 && flip == SDL_FLIP_NONE) {
        SDL_RenderCopyF(m_renderer, stroke.texture, &stroke.source, &stroke.target);
      } else {
        SDL_RenderCopyExF(m_renderer, stroke.texture, &stroke.source, &stroke.target, degrees, nullptr,
                          static_cast<SDL_RendererFlip>(flip));
      }
      break;
    case Kind::Rectangle:
      SDL_RenderSetClipRect(m_renderer, &seen);
      SDL_SetRenderDrawColor(m_renderer, colour.r, colour.g, colour.b, colour.a);
      SDL_RenderFillRect(m_renderer, &seen);
      break;
    case Kind::Triangles:
      SDL_RenderSetClipRect(m_renderer, &seen);
      if (stroke.texture) {
        SDL_SetTextureColorMod(stroke.texture, 255, 255, 255);
        SDL_SetTextureAlphaMod(stroke.texture, 255);
        SDL_SetTextureBlendMode(stroke.texture, SDL_BLENDMODE_BLEND);
      }
      SDL_RenderGeometry(m_renderer, stroke.texture, &m_corners[stroke.corners.first],
                         static_cast<int>(stroke.corners.count), &m_triangles[stroke.triangles.first],
                         static_cast<int>(stroke.triangles.count));
      break;
    case Kind::GroupBegin:
      if (!HasGroupTexture()) break;  // no room for it: the group shows without fading
      SDL_SetRenderTarget(m_renderer, m_group);
      SDL_RenderSetClipRect(m_renderer, &seen);
      SDL_SetRenderDrawBlendMode(m_renderer, SDL_BLENDMODE_NONE);
      SDL_SetRenderDrawColor(m_renderer, 0, 0, 0, 0);
      SDL_RenderFillRect(m_renderer, &seen);
      SDL_SetRenderDrawBlendMode(m_renderer, SDL_BLENDMODE_BLEND);
      break;
    case Kind::GroupEnd:
      if (m_group) PaintGroup(stroke, seen);
      break;
  }
}

bool Strokes::HasGroupTexture() {
  int width = 0, height = 0;
  if (m_group) SDL_QueryTexture(m_group, nullptr, nullptr, &width, &height);
  if (width != m_screen.w || height != m_screen.h) {
    if (m_group) SDL_DestroyTexture(m_group);
    m_group = SDL_CreateTexture(m_renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_TARGET, m_screen.w,
                                m_screen.h);
  }
  return m_group != nullptr;
}

void Strokes::PaintGroup(const Stroke& end, const SDL_Rect& seen) {
  SDL_SetRenderTarget(m_renderer, nullptr);
  SDL_RenderSetClipRect(m_renderer, &seen);
  // The group's pixels are multiplied by their alpha already. The software renderer knows no such blending;
  // there the usual one comes close.
  const SDL_BlendMode multiplied = SDL_ComposeCustomBlendMode(
      SDL_BLENDFACTOR_ONE, SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD, SDL_BLENDFACTOR_ONE,
      SDL_BLENDFACTOR_ONE_MINUS_SRC_ALPHA, SDL_BLENDOPERATION_ADD);
  const Uint8 share = end.manner.colour.a;
  if (SDL_SetTextureBlendMode(m_group, multiplied) == 0) {
    SDL_SetTextureColorMod(m_group, share, share, share);
  } else {
    SDL_SetTextureBlendMode(m_group, SDL_BLENDMODE_BLEND);
  }
  SDL_SetTextureAlphaMod(m_group, share);
  SDL_RenderCopy(m_renderer, m_group, &seen, &seen);
}

}  // namespace Engine
