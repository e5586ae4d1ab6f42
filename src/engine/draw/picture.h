#pragma once
#include <filesystem>
#include <optional>
#include <string>
#include <vector>

#include "engine/draw/bitmap.h"
#include "engine/draw/sprite.h"

namespace Engine {

/// A picture's size, and where its pixels come from. All sprites with the same picture share this data.
struct Picture {
  std::string name;  // empty if the picture was made in code or downloaded
  Vec2 size;
  Edges sliceEdges;
  bool isMissing = false;
  Bitmap pixels;                  // the pixels, if made in code
  std::vector<std::uint8_t> png;  // the PNG file, if downloaded

  /// Loads the pixels from memory or from the file. Returns nullopt if that fails.
  std::optional<Bitmap> Load() const;
};

}  // namespace Engine
