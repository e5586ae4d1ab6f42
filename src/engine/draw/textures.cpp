#include "engine/draw/textures.h"

#include <SDL.h>

#include "engine/log.h"

namespace Engine {

Textures::~Textures() {
  for (const auto& [picture, entry] : m_entries) SDL_DestroyTexture(entry.texture);
}

SDL_Texture* Textures::Get(const std::shared_ptr<const Picture>& picture) {
  const auto [slot, isNew] = m_entries.try_emplace(picture.get(), Entry{picture, nullptr});
  if (isNew) slot->second.texture = Load(*picture);
  return slot->second.texture;
}

void Textures::Tidy() {
  std::erase_if(m_entries, [](const auto& entry) {
    if (!entry.second.picture.expired()) return false;
    SDL_DestroyTexture(entry.second.texture);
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
  SDL_Texture* texture = SDL_CreateTexture(m_renderer, SDL_PIXELFORMAT_ARGB8888, SDL_TEXTUREACCESS_STATIC,
                                           bitmap->width, bitmap->height);
  if (!texture) {
    LogWarning("The picture " + picture.name + " finds no room: " + SDL_GetError());
    return nullptr;
  }
  SDL_UpdateTexture(texture, nullptr, bitmap->pixels.data(), bitmap->width * 4);
  SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_BLEND);
  return texture;
}

}  // namespace Engine
