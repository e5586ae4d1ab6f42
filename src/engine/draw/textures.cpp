#include "engine/draw/textures.h"

#include <SDL.h>

#include <cmath>

#include "engine/log.h"

namespace Engine {

Textures::Textures(SDL_Renderer* renderer) : m_renderer(renderer) {
  SDL_RendererInfo info{};
  m_scalesSlowly = SDL_GetRendererInfo(renderer, &info) == 0 && info.flags & SDL_RENDERER_SOFTWARE;
}

Textures::~Textures() {
  for (const auto& [picture, entry] : m_entries) Destroy(entry);
}

void Textures::Destroy(const Entry& entry) {
  SDL_DestroyTexture(entry.texture);
  for (const Fitting& fitting : entry.fittings) SDL_DestroyTexture(fitting.texture);
}

SDL_Texture* Textures::Get(const std::shared_ptr<const Picture>& picture) {
  const auto [slot, isNew] = m_entries.try_emplace(picture.get(), Entry{picture, nullptr});
  if (isNew) slot->second.texture = Load(*picture);
  return slot->second.texture;
}

/// Each pixel is the mean of the area that falls into it.
static Bitmap Shrink(const Bitmap& from, int width, int height) {
  const float stepX = static_cast<float>(from.width) / static_cast<float>(width),
              stepY = static_cast<float>(from.height) / static_cast<float>(height);
  const auto overlap = [](int pixel, float begin, float end) {
    return std::min(end, static_cast<float>(pixel + 1)) - std::max(begin, static_cast<float>(pixel));
  };
  Bitmap to{width, height, {}};
  for (int i = 0; i < width * height; ++i) {
    const float left = static_cast<float>(i % width) * stepX, right = left + stepX,
                top = static_cast<float>(i / width) * stepY, bottom = top + stepY;
    float alphas = 0, colours[3] = {};
    for (int y = static_cast<int>(top); y < from.height && static_cast<float>(y) < bottom; ++y) {
      for (int x = static_cast<int>(left); x < from.width && static_cast<float>(x) < right; ++x) {
        const std::uint32_t pixel = from.pixels[static_cast<std::size_t>(y * from.width + x)];
        const float alpha =
            overlap(x, left, right) * overlap(y, top, bottom) * static_cast<float>(pixel >> 24);
        alphas += alpha;
        for (int c = 0; c < 3; ++c) colours[c] += alpha * static_cast<float>(pixel >> (8 * c) & 255);
      }
    }
    auto pixel = static_cast<std::uint32_t>(std::lround(alphas / (stepX * stepY))) << 24;
    for (int c = 0; alphas > 0 && c < 3; ++c)
      pixel |= static_cast<std::uint32_t>(std::lround(colours[c] / alphas)) << (8 * c);
    to.pixels.push_back(pixel);
  }
  return to;
}

SDL_Texture* Textures::GetFitting(const std::shared_ptr<const Picture>& picture, int width, int height) {
  constexpr std::size_t kSizes = 4;
  const auto entry = m_entries.find(picture.get());
  if (!m_scalesSlowly || entry == m_entries.end()) return nullptr;
  std::vector<Fitting>& fittings = entry->second.fittings;
  auto fitting = std::ranges::find_if(
      fittings, [=](const Fitting& one) { return one.width == width && one.height == height; });
  if (fitting == fittings.end()) {
    if (fittings.size() == kSizes) {
      fitting = std::ranges::min_element(fittings, {}, &Fitting::lastAsked);
      if (fitting->lastAsked == m_round) return nullptr;  // all are in use
      SDL_DestroyTexture(fitting->texture);
      fittings.erase(fitting);
    }
    fittings.push_back({width, height, m_round, m_round});
    return nullptr;
  }
  fitting->lastAsked = m_round;
  if (fitting->firstAsked == m_round || std::exchange(fitting->isMade, true)) return fitting->texture;
  const auto bitmap = picture->missing ? std::nullopt : picture->Load();
  if (bitmap && width > 0 && height > 0 && width <= bitmap->width && height <= bitmap->height &&
      (width < bitmap->width || height < bitmap->height))
    fitting->texture = Upload(Shrink(*bitmap, width, height));
  return fitting->texture;
}

void Textures::Tidy() {
  ++m_round;
  std::erase_if(m_entries, [](const auto& entry) {
    if (!entry.second.picture.expired()) return false;
    Destroy(entry.second);
    return true;
  });
}

#ifdef SHOW_MISSING_PICTURES
static Bitmap Placeholder() {
  Bitmap bitmap{8, 8, {}};
  for (int i = 0; i < 64; ++i) bitmap.pixels.push_back((i / 8 + i) % 2 ? 0xFFFF00FF : 0xFF000000);
  return bitmap;
}
#else
static Bitmap Placeholder() { return {}; }
#endif

SDL_Texture* Textures::Load(const Picture& picture) const {
  auto bitmap = picture.missing ? Placeholder() : picture.Load();
  if (!bitmap) bitmap = Placeholder();
  if (bitmap->pixels.empty()) return nullptr;
  SDL_Texture* texture = Upload(*bitmap);
  if (!texture) LogWarning("The picture " + picture.name + " finds no room: " + SDL_GetError());
  return texture;
}

SDL_Texture* Textures::Upload(const Bitmap& bitmap) const {
  SDL_Texture* texture = SDL_CreateTexture(m_renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC,
                                           bitmap.width, bitmap.height);
  if (!texture) return nullptr;
  SDL_UpdateTexture(texture, nullptr, bitmap.pixels.data(), bitmap.width * 4);
  SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
  return texture;
}

}  // namespace Engine
