#include "engine/draw/painter.h"

#include <cmath>

#include "engine/draw/sdl_shapes.h"

namespace Engine {

Painter::Painter(SDL_Renderer* renderer) : m_textures(renderer), m_glyphs(renderer), m_strokes(renderer) {}

void Painter::BeginFrame(Colour background) {
  m_glyphs.Tidy();
  m_textures.BeginFrame();
  m_state = {};
  m_strokes.Begin(ToSdl(background));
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

static SDL_Rect WholeOf(SDL_Texture* texture) {
  SDL_Rect whole{};
  SDL_QueryTexture(texture, nullptr, nullptr, &whole.w, &whole.h);
  return whole;
}

Strokes::Manner Painter::MannerOf(SDL_Texture* texture, Colour colour) const {
  const SDL_Color c = ToSdl(colour, m_state.alpha);
  return {c, IsOpaque(texture) && c.a == 255 ? SDL_BLENDMODE_NONE : SDL_BLENDMODE_BLEND};
}

static SDL_FRect ToFloats(const SDL_Rect& rect) {
  const auto number = [](int value) { return static_cast<float>(value); };
  return {number(rect.x), number(rect.y), number(rect.w), number(rect.h)};
}

void Painter::Copy(SDL_Texture* texture, const SDL_Rect& source, Box box, Strokes::Manner manner, bool flipX,
                   bool flipY) {
  const Affine& place = m_state.place;
  if (IsUpright()) {  // whole pixels: neighbours meet without a seam, and edges stay crisp
    manner.flip =
        (flipX != (place.a < 0) ? SDL_FLIP_HORIZONTAL : 0) | (flipY != (place.d > 0) ? SDL_FLIP_VERTICAL : 0);
    return m_strokes.Copy(texture, source, ToFloats(Rounded(ToPixels(box))), manner);
  }
  const Vec2 centre = place * box.Centre(), size{box.width * place.ScaleX(), box.height * place.ScaleY()};
  const bool mirrored = place.a * place.d - place.b * place.c > 0;
  manner.degrees = place.Degrees();
  manner.flip = (flipX ? SDL_FLIP_HORIZONTAL : 0) | (flipY != mirrored ? SDL_FLIP_VERTICAL : 0);
  m_strokes.Copy(texture, source, {centre.x - size.x / 2, centre.y - size.y / 2, size.x, size.y}, manner);
}

void Painter::FillRectangle(Box box, Colour colour) {
  const SDL_Color c = ToSdl(colour, m_state.alpha);
  if (IsUpright()) return m_strokes.Fill(Rounded(ToPixels(box)), c);
  SDL_Vertex corners[4];
  for (int i = 0; i < 4; ++i) {
    const Vec2 at = m_state.place * Vec2{box.x + (i % 2 ? box.width : 0), box.y + (i / 2 ? box.height : 0)};
    corners[i] = {{at.x, at.y}, c, {}};
  }
  m_strokes.Triangles(nullptr, corners, kTwoTriangles);
}

void Painter::DrawPicture(const Sprite& sprite, Box box, Colour colour, bool flipX, bool flipY) {
  if (!sprite) return FillRectangle(box, colour);
  if (DrawFinished(sprite, box, colour, flipX, flipY)) return;
  SDL_Texture* texture = m_textures.Get(sprite.GetPicture());
  if (texture) Copy(texture, WholeOf(texture), box, MannerOf(texture, colour), flipX, flipY);
}

/// Small things fade in few steps, so that each step can be kept.
static float FinishedAlpha(float alpha, const Textures::Finish& finish) {
  constexpr float kSteps = 16;
  constexpr int kSmall = 256 * 256;
  return finish.width * finish.height <= kSmall ? std::round(alpha * kSteps) / kSteps : 1;
}

/// What shines through grows in few steps too.
static Box InSteps(Box box, const Affine& place) {
  constexpr float kStep = 6, kLargest = 256;  // pixels
  const auto stepped = [](float size, float scale) {
    const float pixels = size * scale;
    return pixels > 2 * kStep && pixels <= kLargest ? std::round(pixels / kStep) * kStep / scale : size;
  };
  const float width = stepped(box.width, place.ScaleX()), height = stepped(box.height, place.ScaleY());
  return {box.x + (box.width - width) / 2, box.y + (box.height - height) / 2, width, height};
}

/// Draws a copy that has its size, angle and colour already, where that is faster.
bool Painter::DrawFinished(const Sprite& sprite, Box box, Colour colour, bool flipX, bool flipY,
                           const Edges& edges) {
  const Affine& place = m_state.place;
  const auto across = [&](float width) { return static_cast<int>(std::lround(width * place.ScaleX())); };
  const auto down = [&](float height) { return static_cast<int>(std::lround(height * place.ScaleY())); };
  Textures::Finish finish{
      .tint = colour.WithAlpha(1),
      .rim = {across(edges.left), down(edges.top), across(edges.right), down(edges.bottom)}};
  Vec2 size{box.width * place.ScaleX(), box.height * place.ScaleY()};
  if (IsUpright()) {
    if (colour.a < 1 && !edges) box = InSteps(box, place);
    const SDL_Rect target = Rounded(ToPixels(box));
    finish.width = target.w;
    finish.height = target.h;
  } else {
    const bool mirrored = place.a * place.d - place.b * place.c > 0;
    if (flipX || flipY || mirrored) return false;
    finish.width = static_cast<int>(std::lround(size.x));
    finish.height = static_cast<int>(std::lround(size.y));
    const auto turn = static_cast<int>(std::lround(place.Degrees() * Textures::Finish::kTurns / 360));
    finish.turn = (turn + Textures::Finish::kTurns) % Textures::Finish::kTurns;
  }
  finish.tint.a = FinishedAlpha(colour.a * m_state.alpha, finish);
  SDL_Texture* texture = m_textures.GetFinished(sprite.GetPicture(), finish);
  if (!texture) return false;
  const SDL_Rect whole = WholeOf(texture);
  const Strokes::Manner manner =
      finish.tint.a < 1 ? Strokes::Manner{ToSdl(kWhite)} : MannerOf(texture, kWhite.WithAlpha(colour.a));
  if (IsUpright()) {
    Copy(texture, whole, box, manner, flipX, flipY);
  } else {
    const Vec2 centre = place * box.Centre();
    const SDL_Rect target{static_cast<int>(std::lround(centre.x)) - whole.w / 2,
                          static_cast<int>(std::lround(centre.y)) - whole.h / 2, whole.w, whole.h};
    m_strokes.Copy(texture, whole, ToFloats(target), manner);
  }
  return true;
}

namespace {
/// Where the lines between the nine pieces lie, in the object and in its picture.
struct Slices {
  float x[4], y[4];
  int sourceX[4], sourceY[4];
};

/// Turned pieces side by side would leave seams; in a net they share their corners.
void MakeNet(const Slices& slices, const Affine& place, SDL_Color colour, std::vector<SDL_Vertex>& corners,
             std::vector<int>& triangles) {
  const auto share = [](int part, int whole) { return static_cast<float>(part) / static_cast<float>(whole); };
  corners.clear();
  triangles.clear();
  for (int row = 0; row < 4; ++row) {
    for (int column = 0; column < 4; ++column) {
      const Vec2 at = place * Vec2{slices.x[column], slices.y[row]};
      corners.push_back({{at.x, at.y},
                         colour,
                         {share(slices.sourceX[column], slices.sourceX[3]),
                          share(slices.sourceY[row], slices.sourceY[3])}});
      if (row == 3 || column == 3) continue;
      const int first = 4 * row + column;
      triangles.insert(triangles.end(), {first, first + 1, first + 4, first + 1, first + 5, first + 4});
    }
  }
}
}  // namespace

void Painter::DrawSliced(const Sprite& sprite, Box box, Colour colour) {
  const Edges edges = sprite.Slice();
  const float shrink =  // smaller than its edges together: they share what there is
      std::min({1.0f, box.width / (edges.left + edges.right), box.height / (edges.top + edges.bottom)});
  const Edges rim{edges.left * shrink, edges.top * shrink, edges.right * shrink, edges.bottom * shrink};
  if (DrawFinished(sprite, box, colour, false, false, rim)) return;
  SDL_Texture* texture = m_textures.Get(sprite.GetPicture());
  if (!texture) return;

  const auto whole = [](float value) { return static_cast<int>(value); };
  const float right = box.x + box.width, top = box.y + box.height;
  const Slices at{
      .x = {box.x, box.x + rim.left, right - rim.right, right},
      .y = {top, top - rim.top, box.y + rim.bottom, box.y},
      .sourceX = {0, whole(edges.left), whole(sprite.Size().x - edges.right), whole(sprite.Size().x)},
      .sourceY = {0, whole(edges.top), whole(sprite.Size().y - edges.bottom), whole(sprite.Size().y)}};
  if (!IsUpright()) {
    MakeNet(at, m_state.place, ToSdl(colour, m_state.alpha), m_corners, m_triangles);
    return m_strokes.Triangles(texture, m_corners, m_triangles);
  }
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      const SDL_Rect source{at.sourceX[column], at.sourceY[row], at.sourceX[column + 1] - at.sourceX[column],
                            at.sourceY[row + 1] - at.sourceY[row]};
      const Box piece{at.x[column], at.y[row + 1], at.x[column + 1] - at.x[column],
                      at.y[row] - at.y[row + 1]};
      if (source.w > 0 && source.h > 0 && piece.width > 0 && piece.height > 0)
        Copy(texture, source, piece, MannerOf(texture, colour), false, false);
    }
  }
}

void Painter::DrawRadial(const Sprite& sprite, Box box, Colour colour, float share, bool clockwise) {
  SDL_Texture* texture = sprite ? m_textures.Get(sprite.GetPicture()) : nullptr;
  if (sprite && !texture) return;
  const SDL_Color c = ToSdl(colour, m_state.alpha);

  std::vector<SDL_Vertex> fan;
  const auto add = [&](float right, float up) {  // from -1 to 1
    const Vec2 at =
        m_state.place * Vec2{box.x + box.width * (1 + right) / 2, box.y + box.height * (1 + up) / 2};
    fan.push_back({{at.x, at.y}, c, {(1 + right) / 2, (1 - up) / 2}});
  };
  add(0, 0);
  const float end = std::clamp(share, 0.0f, 1.0f);
  static constexpr float kCorners[] = {0, 0.125f, 0.375f, 0.625f, 0.875f, 1};
  const auto addAt = [&](float turn) {
    const float angle = turn * 6.2831853f, sin = std::sin(angle), cos = std::cos(angle);
    const float reach = std::max(std::abs(sin), std::abs(cos));
    add((clockwise ? sin : -sin) / reach, cos / reach);
  };
  for (const float corner : kCorners)
    if (corner < end) addAt(corner);
  addAt(end);
  std::vector<int> triangles;
  for (int i = 2; i < static_cast<int>(fan.size()); ++i) triangles.insert(triangles.end(), {0, i - 1, i});
  m_strokes.Triangles(texture, fan, triangles);
}

void Painter::DrawLine(std::span<const Vec2> points, float width, Colour colour) {
  const SDL_Color c = ToSdl(colour, m_state.alpha);
  std::vector<SDL_Vertex>& corners = m_corners;
  std::vector<int>& triangles = m_triangles;
  corners.clear();
  triangles.clear();
  for (std::size_t i = 0; i < points.size(); ++i) {
    const Vec2 way = points[std::min(i + 1, points.size() - 1)] - points[i > 0 ? i - 1 : 0];
    const float length = std::max(way.Length(), 0.001f);
    const Vec2 aside = Vec2{-way.y, way.x} * (width / 2 / length);
    for (const Vec2 corner : {points[i] + aside, points[i] - aside}) {
      const Vec2 at = m_state.place * corner;
      corners.push_back({{at.x, at.y}, c, {}});
    }
    const int first = static_cast<int>(2 * i);
    if (i > 0)
      for (const int corner : kTwoTriangles) triangles.push_back(first - 2 + corner);
  }
  m_strokes.Triangles(nullptr, corners, triangles);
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
