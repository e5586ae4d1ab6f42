#include "engine/draw/sprite.h"

#include <fstream>
#include <map>
#include <set>
#include <sstream>

#include "engine/device/assets.h"
#include "engine/draw/picture.h"
#include "engine/log.h"
#include "engine/world.h"

namespace Engine {

using Catalogue = std::map<std::string, std::shared_ptr<const Picture>, std::less<>>;

/// All pictures that the build has rendered, by name and without their pixels. The list is read at first use.
static const Catalogue& Pictures() {
  static const Catalogue pictures = [] {
    Catalogue all;
    std::ifstream list(GetAssetFolders().built / "pictures.txt");
    for (std::string line; std::getline(list, line);) {
      std::istringstream words(line);
      Picture picture;
      words >> picture.name >> picture.size.x >> picture.size.y;
      Edges slice;
      if (words >> slice.left >> slice.top >> slice.right >> slice.bottom) picture.sliceEdges = slice;
      const std::string name = picture.name;
      all.emplace(name, std::make_shared<const Picture>(std::move(picture)));
    }
    return all;
  }();
  return pictures;
}

static void LogMissingPicture(const std::string& name) {
  static const PerWorld<std::set<std::string>> s_loggedNames;
  if (World::HasCurrent() && s_loggedNames->insert(name).second) LogWarning("Picture not found: " + name);
}

std::optional<Bitmap> Picture::Load() const {
  if (isMissing) return std::nullopt;
  if (!png.empty()) return ReadPng(png, "from the network");
  if (name.empty()) return pixels;
  return ReadPng(GetAssetFolders().built / "pictures" / (name + ".png"));
}

Sprite::Sprite(std::string_view name) {
  if (name.empty()) return;
  if (const auto found = Pictures().find(name); found != Pictures().end()) {
    m_picture = found->second;
    return;
  }
  m_picture = std::make_shared<const Picture>(
      Picture{.name = std::string(name), .size = {96, 96}, .isMissing = true});
  LogMissingPicture(m_picture->name);
}

bool Sprite::Exists(std::string_view name) { return Pictures().contains(name); }

static std::uint32_t PackPixel(Colour colour) {
  const auto part = [](float value) {
    return static_cast<std::uint32_t>(std::clamp(value, 0.0f, 1.0f) * 255 + 0.5f);
  };
  return part(colour.a) << 24 | part(colour.r) << 16 | part(colour.g) << 8 | part(colour.b);
}

Sprite Sprite::FromPixels(int width, int height, const std::function<Colour(int x, int y)>& pixel) {
  Bitmap bitmap{width, height, {}};
  bitmap.pixels.reserve(static_cast<std::size_t>(width) * static_cast<std::size_t>(height));
  for (int y = 0; y < height; ++y)
    for (int x = 0; x < width; ++x) bitmap.pixels.push_back(PackPixel(pixel(x, y)));
  const Vec2 size{static_cast<float>(width), static_cast<float>(height)};
  return Of({.size = size, .pixels = std::move(bitmap)});
}

Sprite Sprite::FromPng(std::span<const std::uint8_t> bytes, std::string_view origin) {
  const auto size = SizeOfPng(bytes, origin);
  return size ? Of({.size = *size, .png = {bytes.begin(), bytes.end()}}) : Sprite();
}

Sprite Sprite::Of(Picture picture) {
  Sprite sprite;
  sprite.m_picture = std::make_shared<const Picture>(std::move(picture));
  return sprite;
}

const std::string& Sprite::Name() const {
  static const std::string none;
  return m_picture ? m_picture->name : none;
}
Vec2 Sprite::Size() const { return m_picture ? m_picture->size : Vec2{}; }
Edges Sprite::SliceEdges() const { return m_picture ? m_picture->sliceEdges : Edges{}; }
bool Sprite::IsMissing() const { return m_picture && m_picture->isMissing; }

bool operator==(const Sprite& a, const Sprite& b) {
  return a.m_picture == b.m_picture || (a.IsMissing() && b.IsMissing() && a.Name() == b.Name());
}

}  // namespace Engine
