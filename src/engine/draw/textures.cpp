#include "engine/draw/textures.h"

#include <SDL.h>

#include <algorithm>

#include "engine/draw/bitmap_changes.h"
#include "engine/log.h"

namespace Engine {

Textures::Textures(SDL_Renderer* renderer) : m_renderer(renderer) {
  SDL_RendererInfo info{};
  m_isSlow = SDL_GetRendererInfo(renderer, &info) == 0 && info.flags & SDL_RENDERER_SOFTWARE;
}

Textures::~Textures() {
  for (const auto& [picture, entry] : m_entries) Destroy(entry);
}

void Textures::Destroy(const Entry& entry) {
  SDL_DestroyTexture(entry.texture);
  for (const Copy& copy : entry.copies) SDL_DestroyTexture(copy.texture);
}

bool Textures::IsOpaque(SDL_Texture* texture) { return SDL_GetTextureUserData(texture) != nullptr; }

SDL_Texture* Textures::Get(const std::shared_ptr<const Picture>& picture) {
  const auto [slot, isNew] = m_entries.try_emplace(picture.get(), Entry{picture, nullptr});
  if (isNew) slot->second.texture = Load(*picture);
  return slot->second.texture;
}

SDL_Texture* Textures::GetFinished(const std::shared_ptr<const Picture>& picture, const Finish& finish) {
  const auto entry = m_entries.find(picture.get());
  if (!m_isSlow || entry == m_entries.end()) return nullptr;
  std::vector<Copy>& copies = entry->second.copies;
  auto copy = std::ranges::find(copies, finish, &Copy::finish);
  if (copy == copies.end()) {
    if (copies.size() == Finish::kTurns) {
      copy = std::ranges::min_element(copies, {}, &Copy::lastAsked);
      if (copy->lastAsked == m_round) return nullptr;  // all are in use
      SDL_DestroyTexture(copy->texture);
      copies.erase(copy);
    }
    copies.push_back({finish, m_round, m_round});
    copy = copies.end() - 1;
  }
  copy->lastAsked = m_round;
  const bool canWait = finish.turn == 0;  // to turn it is as dear as to make the copy
  if (canWait && copy->firstAsked == m_round) return nullptr;
  if (!std::exchange(copy->isMade, true)) copy->texture = Make(*picture, finish);
  return copy->texture;
}

SDL_Texture* Textures::Make(const Picture& picture, const Finish& finish) const {
  const auto [width, height, turn, tint] = finish;
  auto bitmap = picture.missing ? std::nullopt : picture.Load();
  if (!bitmap || width <= 0 || height <= 0 || width > bitmap->width || height > bitmap->height)
    return nullptr;
  const bool isSmaller = width < bitmap->width || height < bitmap->height;
  if (!isSmaller && turn == 0 && tint == Colour()) return nullptr;  // the picture itself will do
  if (isSmaller) bitmap = Shrink(*bitmap, width, height);
  if (turn != 0) bitmap = Turn(*bitmap, 360.0f * static_cast<float>(turn) / Finish::kTurns);
  if (tint != Colour()) Tint(*bitmap, tint);
  return Upload(*bitmap);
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
  if (std::ranges::all_of(bitmap.pixels, [](std::uint32_t pixel) { return pixel >> 24 == 255; }))
    SDL_SetTextureUserData(texture, texture);
  return texture;
}

}  // namespace Engine
