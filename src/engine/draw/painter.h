#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/draw/draw_list.h"
#include "engine/draw/glyph_atlas.h"
#include "engine/draw/label.h"
#include "engine/draw/sprite.h"
#include "engine/draw/textures.h"

namespace Engine {

/// The background colour of each frame.
inline constexpr Colour kBackgroundColour = Colour::FromBytes(0x17, 0x0E, 0x3D);

struct PaintState {
  Affine transform;         // converts the object's own units to pixels (y down)
  float alpha = 1;          // multiplies the alpha of every colour
  std::optional<Box> clip;  // clip rectangle in pixels
  float pixelsPerUnit = 1;  // scale of the canvas or camera, without that of the objects
  // Size of a picture's pixel in the object's own units; 1 in a canvas, smaller in the world.
  float unitsPerPicturePixel = 1;
};

/// One pass over a text, which draws its fill, its outline or its shadow.
struct TextPass {
  Colour colour;
  float outline = 0;  // width relative to the font size; 0 draws the glyphs themselves
  Vec2 offset;
  const Gradient* gradient = nullptr;
  bool isFill = false;  // uses the colours from tags, and draws emojis
};

/// Draws pictures, rectangles and text on a render target. Coordinates are in the units of the object being
/// drawn.
class Painter {
 public:
  explicit Painter(RenderTarget& target);

  void BeginFrame(Colour background);
  /// Calls `draw` and paints the result. If pictures aren't loaded yet, loads them all at once and calls
  /// `draw` again.
  void Paint(const std::function<void()>& draw);
  /// Paints the whole frame once more.
  void RepaintAll() { m_drawList.RepaintAll(); }
  /// Returns the areas that the last Paint() has changed. Elsewhere, the previous frame has remained.
  const std::vector<SDL_Rect>& PaintedAreas() const { return m_drawList.PaintedAreas(); }
  /// Called when the screen may have lost its content. The next frame is then painted completely.
  void ForgetLastFrame() { m_drawList.ForgetLastFrame(); }
  void SetState(const PaintState& state);
  const PaintState& State() const { return m_state; }

  /// Draws a picture that fills the box, or a plain rectangle if the sprite is empty.
  void DrawPicture(const Sprite& sprite, Box box, Colour colour, bool flipX = false, bool flipY = false);
  /// Draws a picture whose edges keep their width when it is stretched.
  void DrawSliced(const Sprite& sprite, Box box, Colour colour);
  /// Draws the part of a picture that a clock hand has passed, starting at the top.
  void DrawRadial(const Sprite& sprite, Box box, Colour colour, float fraction, bool clockwise);
  /// Draws a line through the points. For a glow, draw a thin line in a strong colour over a wide faint one.
  void DrawLine(std::span<const Vec2> points, float width, Colour colour);
  void DrawText(const TextLayout& layout, Box area, Alignment alignment, const TextPass& pass);

  /// Everything drawn from now until EndGroup() fades as one picture.
  void BeginGroup();
  void EndGroup(float alpha);

  /// Returns the smallest upright rectangle around a box of the object, in pixels.
  Box ToPixels(Box box) const;
  /// Returns false if the box is outside the screen or the clip rectangle.
  bool IsVisible(Box box) const { return m_drawList.IsVisible(ToPixels(box)); }

 private:
  bool IsUpright() const { return m_state.transform.b == 0 && m_state.transform.c == 0; }
  Corners CornersOf(Box box) const;
  float RoundScale(float scale) const;
  void DrawTexture(const Texture* texture, const SDL_Rect& source, const Corners& corners, Colour colour,
                   float scale = 0);
  void FillRectangle(Box box, Colour colour);
  void DrawGlyph(const AtlasGlyph& glyph, Vec2 pen, float glyphScale, const Colour (&corners)[4]);

  Textures m_textures;
  GlyphAtlas m_glyphs;
  DrawList m_drawList;
  PaintState m_state;
  SDL_Color m_background{};
};

}  // namespace Engine
