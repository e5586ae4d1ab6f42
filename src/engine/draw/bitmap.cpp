#include "engine/draw/bitmap.h"

#include <png.h>

#include <stdexcept>

#include "engine/device/whole_file.h"
#include "engine/log.h"

namespace Engine {

static constexpr std::uint32_t kLargestSide = 8192;  // a small file can claim a picture that fills the memory

static std::nullopt_t Damaged(std::string_view origin, std::string_view cause) {
  LogWarning("Damaged picture " + std::string(origin) + ": " + std::string(cause));
  return std::nullopt;
}

std::optional<Bitmap> ReadPng(std::span<const std::uint8_t> bytes, std::string_view origin) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  if (!png_image_begin_read_from_memory(&image, bytes.data(), bytes.size()))
    return Damaged(origin, image.message);
  if (image.width > kLargestSide || image.height > kLargestSide) {
    png_image_free(&image);
    return Damaged(origin, "too large");
  }
  image.format = PNG_FORMAT_BGRA;
  Bitmap bitmap{static_cast<int>(image.width), static_cast<int>(image.height), {}};
  bitmap.pixels.resize(static_cast<std::size_t>(image.width) * image.height);
  if (!png_image_finish_read(&image, nullptr, bitmap.pixels.data(), 0, nullptr))
    return Damaged(origin, image.message);
  return bitmap;
}

std::optional<Bitmap> ReadPng(const std::filesystem::path& file) {
  const auto bytes = ReadWholeFile(file);
  if (!bytes) return Damaged(file.string(), "it cannot be read");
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
