#pragma once
#include <cstdint>
#include <filesystem>
#include <optional>
#include <span>
#include <string_view>
#include <vector>

#include "engine/geometry.h"

namespace Engine {

/// An image in memory, row by row from the top. Each pixel is 0xAARRGGBB.
struct Bitmap {
  int width = 0, height = 0;
  std::vector<std::uint32_t> pixels;
  bool IsOpaque() const;
};

/// Decodes a PNG file. Returns nullopt if it is invalid or the image is too large, and logs the reason
/// together with `origin`.
std::optional<Bitmap> ReadPng(std::span<const std::uint8_t> bytes, std::string_view origin);
std::optional<Bitmap> ReadPng(const std::filesystem::path& file);
/// Returns the image's size in pixels, without decoding it. Returns nullopt if the header is invalid, the end
/// of the file is missing, or the image is too large.
std::optional<Vec2> SizeOfPng(std::span<const std::uint8_t> bytes, std::string_view origin);
/// Throws if the file can't be written.
void WritePng(const std::filesystem::path& file, const Bitmap& bitmap);

}  // namespace Engine
