#include "engine/draw/painter.h"

#include <cmath>

#include "engine/draw/sdl_colours.h"

namespace Engine {

Painter::Painter(RenderTarget& target) : m_textures(target), m_glyphs(target), m_drawList(target) {}

void Painter::BeginFrame(Colour background) {
  m_glyphs.ClearIfFull();
  m_textures.BeginFrame();
  m_background = ToSdl(background);
}

void Painter::Paint(const std::function<void()>& draw) {
  const auto drawAll = [&] {
    m_state = {};
    m_drawList.BeginFrame(m_background);
    draw();
  };
  m_textures.DeferLoading();
  drawAll();
  if (m_textures.LoadDeferred()) drawAll();
  m_drawList.Paint();
}

static SDL_Rect Rounded(Box box) {
  const auto round = [](float value) { return static_cast<int>(std::lround(value)); };
  const int x = round(box.x), y = round(box.y);
  return {x, y, round(box.x + box.width) - x, round(box.y + box.height) - y};
}

void Painter::SetState(const PaintState& state) {
  if (state.clip != m_state.clip)
    m_drawList.SetClip(state.clip ? std::optional(Rounded(*state.clip)) : std::nullopt);
  m_state = state;
}

Box Painter::ToPixels(Box box) const {
  const Affine& transform = m_state.transform;
  const Vec2 corners[] = {transform * Vec2{box.x, box.y}, transform * Vec2{box.x + box.width, box.y},
                          transform * Vec2{box.x, box.y + box.height},
                          transform * Vec2{box.x + box.width, box.y + box.height}};
  Vec2 low = corners[0], high = corners[0];
  for (const Vec2 corner : corners) {
    low = {std::min(low.x, corner.x), std::min(low.y, corner.y)};
    high = {std::max(high.x, corner.x), std::max(high.y, corner.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

/// Returns the corners of a box in pixels. Rounds them unless the object is rotated, so that neighbours meet
/// without a seam and edges are sharp.
Corners Painter::CornersOf(Box box) const {
  const float right = box.x + box.width, top = box.y + box.height;
  Corners corners{Vec2{box.x, top}, {right, top}, {box.x, box.y}, {right, box.y}};
  for (Vec2& corner : corners) {
    corner = m_state.transform * corner;
    if (IsUpright()) corner = {std::round(corner.x), std::round(corner.y)};
  }
  return corners;
}

void Painter::DrawTexture(const Texture* texture, const SDL_Rect& source, const Corners& corners,
                          Colour colour, float scale) {
  const SDL_Color c = ToSdl(colour, m_state.alpha);
  if (texture) m_drawList.AddPicture(*texture, source, corners, {c, c, c, c}, scale);
}

void Painter::FillRectangle(Box box, Colour colour) {
  const SDL_Color c = ToSdl(colour, m_state.alpha);
  if (IsUpright()) return m_drawList.AddRectangle(Rounded(ToPixels(box)), c);
  const auto [a, b, d, e] = CornersOf(box);
  m_drawList.AddTriangles({a, b, d, b, e, d}, c);
}

static SlicedSize PixelSizeOf(const Corners& corners) {
  const auto length = [](Vec2 offset) { return static_cast<int>(std::lround(offset.Length())); };
  return {length(corners[1] - corners[0]), length(corners[2] - corners[0])};
}

/// In pixels. Longer sides aren't rounded to steps. Rotated pictures with a longer side also keep their exact
/// angle. So large pictures grow and turn smoothly.
static constexpr int kMaxRoundedSidePixels = 256;

/// Rounds the size of a faded or rotated picture to steps. This way, a cached copy can be used for several
/// sizes.
static SlicedSize RoundToSteps(SlicedSize size, int step) {
  const auto round = [&](int pixels) {
    return pixels > 2 * step && pixels <= kMaxRoundedSidePixels ? (pixels + step / 2) / step * step : pixels;
  };
  return {round(size.width), round(size.height)};
}

static Corners CentredCorners(const Texture& texture, const Corners& corners) {
  const Vec2 size{static_cast<float>(texture.width), static_cast<float>(texture.height)};
  const Vec2 first = (corners[0] + corners[3] - size) * 0.5f;
  const float x = std::round(first.x), y = std::round(first.y);
  return {Vec2{x, y}, {x + size.x, y}, {x, y + size.y}, {x + size.x, y + size.y}};
}

void Painter::DrawPicture(const Sprite& sprite, Box box, Colour colour, bool flipX, bool flipY) {
  if (!sprite) return FillRectangle(box, colour);
  Corners corners = CornersOf(box);
  if (flipX) corners = {corners[1], corners[0], corners[3], corners[2]};
  if (flipY) corners = {corners[2], corners[3], corners[0], corners[1]};
  const Vec2 right = corners[1] - corners[0], down = corners[2] - corners[0];
  const bool isMirrored = right.x * down.y < right.y * down.x;
  Textures::PictureTransform transform{PixelSizeOf(corners)};
  const bool isRotated = right.x < 0 || right.y != 0,
             isLarge = std::max(transform.size.width, transform.size.height) > kMaxRoundedSidePixels,
             isInSteps = !isMirrored && !(isRotated && isLarge);
  if (isInSteps) {
    constexpr int kRotationSteps = Textures::PictureTransform::kRotationSteps;
    if (isRotated)
      transform.rotationStep =
          static_cast<int>(
              std::lround(std::atan2(right.y, right.x) / 6.2831853f * kRotationSteps + kRotationSteps)) %
          kRotationSteps;
    if (colour.a < 1 || transform.rotationStep != 0)
      transform.size = RoundToSteps(transform.size, colour.a < 1 ? 6 : 2);
  }
  const Texture* texture =
      m_textures.GetOrCreateTransformed(sprite.GetPicture(), transform, transform.rotationStep == 0);
  if (!texture) {
    texture = m_textures.GetOrLoad(sprite.GetPicture());
  } else if (isInSteps) {
    corners = CentredCorners(*texture, corners);
  }
  if (texture) DrawTexture(texture, texture->FullRect(), corners, colour);
}

/// Rounds a scale to the canvas's own scale times a power of two.
float Painter::RoundScale(float scale) const {
  const float usualScale = m_state.pixelsPerUnit;
  return usualScale * std::exp2(std::round(std::log2(scale / usualScale)));
}

void Painter::DrawSliced(const Sprite& sprite, Box box, Colour colour) {
  const Edges edges = sprite.SliceEdges();
  const float shrink =  // below 1 if the box is too small for the picture's edges
      std::min({1.0f, box.width / (edges.left + edges.right), box.height / (edges.top + edges.bottom)});
  const Edges shrunkEdges{edges.left * shrink, edges.top * shrink, edges.right * shrink,
                          edges.bottom * shrink};
  const Corners corners = CornersOf(box);
  const auto sizeAt = [&](float across, float down) -> SlicedSize {
    const auto pixels = [](float length, float scale) {
      return static_cast<int>(std::lround(length * scale));
    };
    return {pixels(box.width, across),         pixels(box.height, down),
            pixels(shrunkEdges.left, across),  pixels(shrunkEdges.top, down),
            pixels(shrunkEdges.right, across), pixels(shrunkEdges.bottom, down)};
  };
  const float across = m_state.transform.ScaleX(), down = m_state.transform.ScaleY();
  SlicedSize size = sizeAt(across, down);
  size.width = PixelSizeOf(corners).width;
  size.height = PixelSizeOf(corners).height;
  const Texture* copy = m_textures.GetOrCreateTransformed(sprite.GetPicture(), {size});
  // Draws a rotated picture as one finished copy if possible, because its nine pieces would show seams. The
  // picture may grow while it turns, so one copy is used for many sizes.
  if (!copy && !IsUpright())
    copy = m_textures.GetOrCreateTransformed(sprite.GetPicture(),
                                             {sizeAt(RoundScale(across), RoundScale(down))}, false);
  if (copy) return DrawTexture(copy, copy->FullRect(), corners, colour);

  const Texture* texture = m_textures.GetOrLoad(sprite.GetPicture());
  const auto toInt = [](float value) { return static_cast<int>(value); };
  const float right = box.x + box.width, top = box.y + box.height;
  const float x[] = {box.x, box.x + shrunkEdges.left, right - shrunkEdges.right, right};
  const float y[] = {top, top - shrunkEdges.top, box.y + shrunkEdges.bottom, box.y};
  const int sourceX[] = {0, toInt(edges.left), toInt(sprite.Size().x - edges.right), toInt(sprite.Size().x)};
  const int sourceY[] = {0, toInt(edges.top), toInt(sprite.Size().y - edges.bottom), toInt(sprite.Size().y)};
  for (int i = 0; i < 9; ++i) {
    const int column = i % 3, row = i / 3;
    const SDL_Rect source{sourceX[column], sourceY[row], sourceX[column + 1] - sourceX[column],
                          sourceY[row + 1] - sourceY[row]};
    const Box piece{x[column], y[row + 1], x[column + 1] - x[column], y[row] - y[row + 1]};
    if (source.w > 0 && source.h > 0 && piece.width > 0 && piece.height > 0)
      DrawTexture(texture, source, CornersOf(piece), colour, std::max(across, down) * shrink);
  }
}

void Painter::DrawRadial(const Sprite& sprite, Box box, Colour colour, float fraction, bool clockwise) {
  const Texture* texture = sprite ? m_textures.GetOrLoad(sprite.GetPicture()) : nullptr;
  if (sprite && !texture) return;
  std::vector<Vec2> triangles;
  const auto add = [&](Vec2 at) {  // `at` is from -1 to 1 in both directions
    triangles.push_back(m_state.transform * (box.Centre() + at * Vec2{box.width / 2, box.height / 2}));
  };
  const auto pointAt = [&](float turn) {
    const float angle = turn * 6.2831853f, sin = std::sin(angle), cos = std::cos(angle);
    const float reach = std::max(std::abs(sin), std::abs(cos));
    return Vec2{(clockwise ? sin : -sin) / reach, cos / reach};
  };
  const float end = std::clamp(fraction, 0.0f, 1.0f);
  float last = 0;
  for (const float corner : {0.125f, 0.375f, 0.625f, 0.875f, 1.0f}) {
    if (last >= end) break;
    const float next = std::min(corner, end);
    for (const Vec2 point : {Vec2(), pointAt(last), pointAt(next)}) add(point);
    last = next;
  }
  m_drawList.AddTriangles(std::move(triangles), ToSdl(colour, m_state.alpha), texture, CornersOf(box));
}

void Painter::DrawLine(std::span<const Vec2> points, float width, Colour colour) {
  std::vector<Vec2> triangles;
  Vec2 lastLeft, lastRight;
  for (std::size_t i = 0; i < points.size(); ++i) {
    const Vec2 offset = points[std::min(i + 1, points.size() - 1)] - points[i > 0 ? i - 1 : 0];
    const float length = std::max(offset.Length(), 0.001f);
    const Vec2 aside = Vec2{-offset.y, offset.x} * (width / 2 / length);
    const Vec2 left = m_state.transform * (points[i] + aside),
               right = m_state.transform * (points[i] - aside);
    if (i > 0) triangles.insert(triangles.end(), {lastLeft, lastRight, left, lastRight, right, left});
    lastLeft = left;
    lastRight = right;
  }
  m_drawList.AddTriangles(std::move(triangles), ToSdl(colour, m_state.alpha));
}

void Painter::BeginGroup() {
  m_drawList.BeginGroup();
  m_drawList.SetClip({});
  m_state.clip.reset();
}

void Painter::EndGroup(float alpha) {
  m_drawList.EndGroup(ToByte(alpha));
  m_state.clip.reset();
}

}  // namespace Engine
