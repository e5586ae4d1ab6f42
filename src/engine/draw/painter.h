#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <span>
#include <vector>

#include "engine/draw/glyph_atlas.h"
#include "engine/draw/label.h"
#include "engine/draw/sprite.h"
#include "engine/draw/strokes.h"
#include "engine/draw/textures.h"

namespace Engine {

/// What shows behind everything.
inline constexpr Colour kNight = Colour::Bytes(0x17, 0x0E, 0x3D);

/// Where and how the next things are drawn.
struct PaintState {
  Affine place;             // from the object's own units to pixels, which count downwards
  float alpha = 1;          // multiplies every colour
  std::optional<Box> clip;  // in pixels: nothing is drawn outside
  float pixelsPerUnit = 1;  // of the canvas at rest, whatever moves on it
  float pictureUnit = 1;    // a picture's pixel in the object's own units: in the world they are larger
};

/// One colouring of a text: its fill, its outline or its shadow.
struct TextPass {
  Colour colour;
  float outline = 0;  // share of the font size; 0: the letters themselves
  Vec2 shift;
  const Gradient* gradient = nullptr;
  bool runColours = false;  // colours from tags hold
};

/// Draws pictures, rectangles and text on a sheet. Graphics speak to it in their object's own units.
class Painter {
 public:
  explicit Painter(Sheet& sheet);

  void BeginFrame(Colour background);
  /// Calls what draws the frame; twice when it needs pictures that aren't loaded, so that they are all loaded
  /// at once. Then it is painted.
  void Paint(const std::function<void()>& draw);
  /// Paints the whole frame once more.
  void PaintAgain() { m_strokes.PaintAgain(); }
  /// Where that was: on the rest, the last frame has stayed.
  const std::vector<SDL_Rect>& Painted() const { return m_strokes.Painted(); }
  /// The screen has lost what was painted on it.
  void Forget() { m_strokes.Forget(); }
  void SetState(const PaintState& state);
  const PaintState& State() const { return m_state; }

  /// Without a sprite: a plain rectangle.
  void DrawPicture(const Sprite& sprite, Box box, Colour colour, bool flipX = false, bool flipY = false);
  /// The picture's edges keep their size; only its middle is stretched.
  void DrawSliced(const Sprite& sprite, Box box, Colour colour);
  /// What a clock's hand has passed, from the top.
  void DrawRadial(const Sprite& sprite, Box box, Colour colour, float share, bool clockwise);
  /// From point to point. A thin one in a strong colour on a wide faint one glows.
  void DrawLine(std::span<const Vec2> points, float width, Colour colour);
  void DrawText(const TextLayout& layout, Box area, Alignment alignment, const TextPass& pass);

  /// What is drawn until the end fades as one picture.
  void BeginGroup();
  void EndGroup(float alpha);

  /// The pixels that a box of the object covers.
  Box ToPixels(Box box) const;
  /// Whether any of them shows.
  bool IsInSight(Box box) const { return m_strokes.IsInSight(ToPixels(box)); }

 private:
  bool IsUpright() const { return m_state.place.b == 0 && m_state.place.c == 0; }
  Corners CornersOf(Box box) const;
  float NearScale(float scale) const;
  void Copy(const Texture* texture, const SDL_Rect& source, const Corners& corners, Colour colour,
            float scale = 0);
  void FillRectangle(Box box, Colour colour);
  void DrawGlyph(const AtlasGlyph& glyph, Vec2 pen, float enlarged, const Colour (&corners)[4]);

  Textures m_textures;
  GlyphAtlas m_glyphs;
  Strokes m_strokes;
  PaintState m_state;
  SDL_Color m_background{};
};

}  // namespace Engine
