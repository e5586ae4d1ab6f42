#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "engine/geometry.h"

namespace Engine {

/// Pixels in memory, row by row from the top: blue, green, red and alpha in a byte each.
struct Bitmap {
  int width = 0, height = 0;
  std::vector<std::uint32_t> pixels;
  bool IsOpaque() const;
};

/// None when the bytes are no PNG file, or one of an unreasonable size: the log tells why, and where they are
/// from.
std::optional<Bitmap> ReadPng(std::span<const std::uint8_t> bytes, std::string_view origin);
std::optional<Bitmap> ReadPng(const std::filesystem::path& file);
/// Without reading the pixels. None as above, and when the file breaks off.
std::optional<Vec2> SizeOfPng(std::span<const std::uint8_t> bytes, std::string_view origin);
/// Throws when the file cannot be written.
void WritePng(const std::filesystem::path& file, const Bitmap& bitmap);

}  // namespace Engine
