#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/draw/label.h"

struct hb_font_t;

namespace Engine {

/// One font file of the system, as shaping and drawing need it.
struct Face {
  std::string file;
  int index = 0;  // of the face within the file
  std::shared_ptr<hb_font_t> shaper;
  float unitsPerEm = 1000;
};

/// The faces for one language, the first that knows a character draws it.
struct FontChain {
  std::vector<std::shared_ptr<const Face>> faces;
  float ascender = 1, descender = 0.3f;  // of a line, as shares of the font size

  /// The index of the face for a character.
  std::uint8_t FaceFor(char32_t character) const;
  bool Knows(char32_t character) const;
};

/// The chain in this world's language, found at first use.
const FontChain& FontsFor(FontWeight weight);
/// The same, with what else this text needs: players write in more scripts than the game does.
const FontChain& FontsFor(FontWeight weight, std::u32string_view text);

}  // namespace Engine
