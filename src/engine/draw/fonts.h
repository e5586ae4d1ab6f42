#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/label.h"

struct hb_font_t;

namespace Engine {

/// An installed font, with the data for shaping and drawing. Several fonts can be in the same file.
struct FontFace {
  std::string file;
  int index = 0;  // index of the face in the file
  std::shared_ptr<hb_font_t> shaper;
  float unitsPerEm = 1000;
};

/// The faces for one language and weight, in order of preference.
struct FontChain {
  std::vector<std::shared_ptr<const FontFace>> faces;
  // Line height above and below the baseline, as a fraction of the font size.
  float ascender = 1, descender = 0.3f;

  /// Returns the index of the first face with this character, or 0 if there is none.
  std::uint8_t FaceIndexFor(char32_t character) const;
  bool CanDraw(char32_t character) const;
};

/// Returns the chain for this world's language. It is created at first use.
const FontChain& FontsFor(FontWeight weight);
/// Like FontsFor(weight), but first adds faces for this text, because players write in more scripts than the
/// game does.
const FontChain& LoadFontsFor(FontWeight weight, std::u32string_view text);

/// Returns the Debian package with a font for this text. Empty if the installed fonts have all of its
/// characters.
std::string_view FindMissingFontPackage(std::string_view text);

}  // namespace Engine
