#include "engine/draw/bitmap.h"

#include <png.h>

#include <algorithm>
#include <stdexcept>

#include "engine/device/whole_file.h"
#include "engine/log.h"

namespace Engine {

bool Bitmap::IsOpaque() const {
  return std::ranges::all_of(pixels, [](std::uint32_t pixel) { return pixel >> 24 == 255; });
}

// In pixels; even a small file can declare an image that fills the memory.
static constexpr std::uint32_t kMaxSidePixels = 8192;

static std::nullopt_t RejectPng(std::string_view origin, std::string_view cause) {
  LogWarning("Damaged picture " + std::string(origin) + ": " + std::string(cause));
  return std::nullopt;
}

/// Reads a file's header. Returns false, and logs the reason, if it is invalid or the image is too large.
static bool TryReadPngHeader(png_image& image, std::span<const std::uint8_t> bytes, std::string_view origin) {
  image.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size())) {
    RejectPng(origin, image.message);
    return false;
  }
  if (image.width <= kMaxSidePixels && image.height <= kMaxSidePixels) return true;
  png_image_free(&image);
  RejectPng(origin, "too large");
  return false;
}

std::optional<Bitmap> ReadPng(std::span<const std::uint8_t> bytes, std::string_view origin) {
  png_image image{};
  if (!TryReadPngHeader(image, bytes, origin)) return std::nullopt;
  image.format = PNG_FORMAT_BGRA;
  Bitmap bitmap{static_cast<int>(image.width), static_cast<int>(image.height), {}};
  bitmap.pixels.resize(static_cast<std::size_t>(image.width) * image.height);
  if (!png_image_finish_read(&image, nullptr, bitmap.pixels.data(), 0, nullptr))
    return RejectPng(origin, image.message);
  return bitmap;
}

std::optional<Vec2> SizeOfPng(std::span<const std::uint8_t> bytes, std::string_view origin) {
  png_image image{};
  if (!TryReadPngHeader(image, bytes, origin)) return std::nullopt;
  png_image_free(&image);
  const std::string_view text(reinterpret_cast<const char*>(bytes.data()), bytes.size());
  if (text.rfind("IEND") == text.npos) return RejectPng(origin, "the file is incomplete");
  return Vec2{static_cast<float>(image.width), static_cast<float>(image.height)};
}

std::optional<Bitmap> ReadPng(const std::filesystem::path& file) {
  const auto bytes = ReadWholeFile(file);
  if (!bytes) return RejectPng(file.string(), "the file can't be read");
  return ReadPng({reinterpret_cast<const std::uint8_t*>(bytes->data()), bytes->size()}, file.string());
}

void WritePng(const std::filesystem::path& file, const Bitmap& bitmap) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = static_cast<png_uint_32>(bitmap.width);
  image.height = static_cast<png_uint_32>(bitmap.height);
  image.format = PNG_FORMAT_BGRA;
  if (!png_image_write_to_file(&image, file.c_str(), 0, bitmap.pixels.data(), 0, nullptr))
    throw std::runtime_error(file.string() + ": " + image.message);
}

}  // namespace Engine
