#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/draw/bitmap.h"
#include "engine/draw/sprite.h"

namespace Engine {

/// What sprites share: where the pixels are, and what is known of them without a screen.
struct Picture {
  std::string name;  // empty: not one of assets/pictures
  Vec2 size;
  Edges slice;
  bool missing = false;
  Bitmap made;                    // the pixels, when made in code
  std::vector<std::uint8_t> png;  // the file, when it was downloaded: a tenth of its pixels

  /// The pixels from memory or from the file; none when that cannot be read.
  std::optional<Bitmap> Load() const;
};

}  // namespace Engine
