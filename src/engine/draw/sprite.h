#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <span>
#include <string>
#include <string_view>

#include "engine/draw/colour.h"
#include "engine/geometry.h"

namespace Engine {

struct Picture;

/// The widths of a picture's edges, which keep their size when it is stretched.
struct Edges {
  float left = 0, top = 0, right = 0, bottom = 0;
  explicit operator bool() const { return left + top + right + bottom > 0; }
};

/// A picture that can be drawn: rendered by the build and found by its name, made in code, or downloaded.
/// Cheap to copy; empty by default.
///
/// Its size is known without loading the pixels. An unknown name is logged once, but isn't an error.
class Sprite {
 public:
  Sprite() = default;
  explicit(false) Sprite(std::string_view name);
  explicit(false) Sprite(const char* name) : Sprite(std::string_view(name)) {}
  explicit(false) Sprite(const std::string& name) : Sprite(std::string_view(name)) {}
  // Called for sprite names in templates
  static Sprite FromText(std::string_view name) { return Sprite(name); }

  static bool Exists(std::string_view name);

  /// Creates a picture by calling `pixel` for each pixel, row by row from the upper left.
  static Sprite FromPixels(int width, int height, const std::function<Colour(int x, int y)>& pixel);
  /// Returns an empty sprite if the bytes aren't a complete PNG file or the image is too large.
  static Sprite FromPng(std::span<const std::uint8_t> bytes, std::string_view origin);

  explicit operator bool() const { return m_picture != nullptr; }
  const std::string& Name() const;  // empty for pictures made in code or downloaded
  Vec2 Size() const;                // in canvas units
  Edges SliceEdges() const;
  bool IsMissing() const;  // there is no picture with its name
  const std::shared_ptr<const Picture>& GetPicture() const { return m_picture; }
  friend bool operator==(const Sprite& a, const Sprite& b);

 private:
  static Sprite Of(Picture picture);
  std::shared_ptr<const Picture> m_picture;
};

}  // namespace Engine
