#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/draw/bitmap.h"
#include "engine/draw/sprite.h"

namespace Engine {

/// The data that sprites share: where the pixels are, and what is known before they are loaded.
struct Picture {
  std::string name;  // empty if the picture isn't from assets/pictures
  Vec2 size;
  Edges slice;
  bool missing = false;
  Bitmap made;                    // the pixels, if made in code
  std::vector<std::uint8_t> png;  // the file, if downloaded; takes a tenth of the memory of its pixels

  /// Loads the pixels from memory or from the file. Returns nullopt if that fails.
  std::optional<Bitmap> Load() const;
};

}  // namespace Engine
