#include "engine/draw/painter.h"

#include <cmath>

#include "engine/draw/sdl_shapes.h"

namespace Engine {

Painter::Painter(RenderTarget& sheet) : m_textures(sheet), m_glyphs(sheet), m_strokes(sheet) {}

void Painter::BeginFrame(Colour background) {
  m_glyphs.Tidy();
  m_textures.BeginFrame();
  m_background = ToSdl(background);
}

void Painter::Paint(const std::function<void()>& draw) {
  const auto drawAll = [&] {
    m_state = {};
    m_strokes.Begin(m_background);
    draw();
  };
  m_textures.NoteMissing();
  drawAll();
  if (m_textures.LoadMissing()) drawAll();
  m_strokes.Paint();
}

static SDL_Rect Rounded(Box box) {
  const auto round = [](float value) { return static_cast<int>(std::lround(value)); };
  const int x = round(box.x), y = round(box.y);
  return {x, y, round(box.x + box.width) - x, round(box.y + box.height) - y};
}

void Painter::SetState(const PaintState& state) {
  if (state.clip != m_state.clip)
    m_strokes.SetClip(state.clip ? std::optional(Rounded(*state.clip)) : std::nullopt);
  m_state = state;
}

Box Painter::ToPixels(Box box) const {
  const Affine& place = m_state.place;
  const Vec2 corners[] = {place * Vec2{box.x, box.y}, place * Vec2{box.x + box.width, box.y},
                          place * Vec2{box.x, box.y + box.height},
                          place * Vec2{box.x + box.width, box.y + box.height}};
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
    corner = m_state.place * corner;
    if (IsUpright()) corner = {std::round(corner.x), std::round(corner.y)};
  }
  return corners;
}

void Painter::Copy(const Texture* texture, const SDL_Rect& source, const Corners& corners, Colour colour,
                   float scale) {
  const SDL_Color c = ToSdl(colour, m_state.alpha);
  if (texture) m_strokes.Copy(*texture, source, corners, {c, c, c, c}, scale);
}

void Painter::FillRectangle(Box box, Colour colour) {
  const SDL_Color c = ToSdl(colour, m_state.alpha);
  if (IsUpright()) return m_strokes.Fill(Rounded(ToPixels(box)), c);
  const auto [a, b, d, e] = CornersOf(box);
  m_strokes.Triangles({a, b, d, b, e, d}, c);
}

static SlicedSize SizeOf(const Corners& corners) {
  const auto length = [](Vec2 way) { return static_cast<int>(std::lround(way.Length())); };
  return {length(corners[1] - corners[0]), length(corners[2] - corners[0])};
}

/// In pixels. Longer sides aren't rounded to steps. Rotated pictures with a longer side also keep their exact
/// angle. So large pictures grow and turn smoothly.
static constexpr int kLargestInSteps = 256;

/// Rounds the size of a faded or rotated picture to steps. This way, a cached copy can be used for several
/// sizes.
static SlicedSize InSteps(SlicedSize size, int step) {
  const auto round = [&](int pixels) {
    return pixels > 2 * step && pixels <= kLargestInSteps ? (pixels + step / 2) / step * step : pixels;
  };
  return {round(size.width), round(size.height)};
}

static Corners Centred(const Texture& texture, const Corners& corners) {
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
  Textures::Finish finish{SizeOf(corners)};
  const bool isTurned = right.x < 0 || right.y != 0,
             isLarge = std::max(finish.size.width, finish.size.height) > kLargestInSteps,
             isInSteps = !isMirrored && !(isTurned && isLarge);
  if (isInSteps) {
    constexpr int kTurns = Textures::Finish::kTurns;
    if (isTurned)
      finish.turn =
          static_cast<int>(std::lround(std::atan2(right.y, right.x) / 6.2831853f * kTurns + kTurns)) % kTurns;
    if (colour.a < 1 || finish.turn != 0) finish.size = InSteps(finish.size, colour.a < 1 ? 6 : 2);
  }
  const Texture* texture = m_textures.GetTransformed(sprite.GetPicture(), finish, finish.turn == 0);
  if (!texture) {
    texture = m_textures.Get(sprite.GetPicture());
  } else if (isInSteps) {
    corners = Centred(*texture, corners);
  }
  if (texture) Copy(texture, texture->Whole(), corners, colour);
}

/// Rounds a scale to the canvas's own scale times a power of two.
float Painter::NearScale(float scale) const {
  const float atRest = m_state.pixelsPerUnit;
  return atRest * std::exp2(std::round(std::log2(scale / atRest)));
}

void Painter::DrawSliced(const Sprite& sprite, Box box, Colour colour) {
  const Edges edges = sprite.Slice();
  const float shrink =  // below 1 if the box is too small for the picture's edges
      std::min({1.0f, box.width / (edges.left + edges.right), box.height / (edges.top + edges.bottom)});
  const Edges rim{edges.left * shrink, edges.top * shrink, edges.right * shrink, edges.bottom * shrink};
  const Corners corners = CornersOf(box);
  const auto sizeAt = [&](float across, float down) -> SlicedSize {
    const auto pixels = [](float length, float scale) {
      return static_cast<int>(std::lround(length * scale));
    };
    return {pixels(box.width, across), pixels(box.height, down),  pixels(rim.left, across),
            pixels(rim.top, down),     pixels(rim.right, across), pixels(rim.bottom, down)};
  };
  const float across = m_state.place.ScaleX(), down = m_state.place.ScaleY();
  SlicedSize size = sizeAt(across, down);
  size.width = SizeOf(corners).width;
  size.height = SizeOf(corners).height;
  const Texture* copy = m_textures.GetTransformed(sprite.GetPicture(), {size});
  // Draws a rotated picture as one finished copy if possible, because its nine pieces would show seams. The
  // picture may grow while it turns, so one copy is used for many sizes.
  if (!copy && !IsUpright())
    copy =
        m_textures.GetTransformed(sprite.GetPicture(), {sizeAt(NearScale(across), NearScale(down))}, false);
  if (copy) return Copy(copy, copy->Whole(), corners, colour);

  const Texture* texture = m_textures.Get(sprite.GetPicture());
  const auto whole = [](float value) { return static_cast<int>(value); };
  const float right = box.x + box.width, top = box.y + box.height;
  const float x[] = {box.x, box.x + rim.left, right - rim.right, right};
  const float y[] = {top, top - rim.top, box.y + rim.bottom, box.y};
  const int sourceX[] = {0, whole(edges.left), whole(sprite.Size().x - edges.right), whole(sprite.Size().x)};
  const int sourceY[] = {0, whole(edges.top), whole(sprite.Size().y - edges.bottom), whole(sprite.Size().y)};
  for (int i = 0; i < 9; ++i) {
    const int column = i % 3, row = i / 3;
    const SDL_Rect source{sourceX[column], sourceY[row], sourceX[column + 1] - sourceX[column],
                          sourceY[row + 1] - sourceY[row]};
    const Box piece{x[column], y[row + 1], x[column + 1] - x[column], y[row] - y[row + 1]};
    if (source.w > 0 && source.h > 0 && piece.width > 0 && piece.height > 0)
      Copy(texture, source, CornersOf(piece), colour, std::max(across, down) * shrink);
  }
}

void Painter::DrawRadial(const Sprite& sprite, Box box, Colour colour, float share, bool clockwise) {
  const Texture* texture = sprite ? m_textures.Get(sprite.GetPicture()) : nullptr;
  if (sprite && !texture) return;
  std::vector<Vec2> triangles;
  const auto add = [&](Vec2 at) {  // `at` is from -1 to 1 in both directions
    triangles.push_back(m_state.place * (box.Centre() + at * Vec2{box.width / 2, box.height / 2}));
  };
  const auto at = [&](float turn) {
    const float angle = turn * 6.2831853f, sin = std::sin(angle), cos = std::cos(angle);
    const float reach = std::max(std::abs(sin), std::abs(cos));
    return Vec2{(clockwise ? sin : -sin) / reach, cos / reach};
  };
  const float end = std::clamp(share, 0.0f, 1.0f);
  float last = 0;
  for (const float corner : {0.125f, 0.375f, 0.625f, 0.875f, 1.0f}) {
    if (last >= end) break;
    const float next = std::min(corner, end);
    for (const Vec2 point : {Vec2(), at(last), at(next)}) add(point);
    last = next;
  }
  m_strokes.Triangles(std::move(triangles), ToSdl(colour, m_state.alpha), texture, CornersOf(box));
}

void Painter::DrawLine(std::span<const Vec2> points, float width, Colour colour) {
  std::vector<Vec2> triangles;
  Vec2 lastLeft, lastRight;
  for (std::size_t i = 0; i < points.size(); ++i) {
    const Vec2 way = points[std::min(i + 1, points.size() - 1)] - points[i > 0 ? i - 1 : 0];
    const float length = std::max(way.Length(), 0.001f);
    const Vec2 aside = Vec2{-way.y, way.x} * (width / 2 / length);
    const Vec2 left = m_state.place * (points[i] + aside), right = m_state.place * (points[i] - aside);
    if (i > 0) triangles.insert(triangles.end(), {lastLeft, lastRight, left, lastRight, right, left});
    lastLeft = left;
    lastRight = right;
  }
  m_strokes.Triangles(std::move(triangles), ToSdl(colour, m_state.alpha));
}

void Painter::BeginGroup() {
  m_strokes.BeginGroup();
  m_strokes.SetClip({});
  m_state.clip.reset();
}

void Painter::EndGroup(float alpha) {
  m_strokes.EndGroup(ToByte(alpha));
  m_state.clip.reset();
}

}  // namespace Engine
