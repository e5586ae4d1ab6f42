#include "engine/draw/textures.h"

#include <SDL.h>

#include <algorithm>

#include "engine/draw/bitmap_changes.h"
#include "engine/draw/sdl_shapes.h"
#include "engine/log.h"

namespace Engine {

Textures::Textures(SDL_Renderer* renderer) : m_renderer(renderer), m_isSlow(IsSoftware(renderer)) {}

Textures::~Textures() {
  for (const auto& [picture, entry] : m_entries) Destroy(entry);
}

void Textures::Destroy(const Entry& entry) {
  SDL_DestroyTexture(entry.texture);
  for (const auto& [finish, copy] : entry.copies) SDL_DestroyTexture(copy.texture);
}

std::size_t Textures::Finish::Hash::operator()(const Finish& finish) const {
  const auto& [width, height, turn, tint, rim] = finish;
  std::size_t hash = 0;
  for (const int part : {width, height, turn, ToByte(tint.r) << 16 | ToByte(tint.g) << 8 | ToByte(tint.b),
                         static_cast<int>(ToByte(tint.a))})
    hash = (hash ^ static_cast<std::size_t>(part)) * 0x9E3779B97F4A7C15;
  return hash ^ hash >> 32;
}

SDL_Texture* Textures::Get(const std::shared_ptr<const Picture>& picture) {
  Entry& entry = m_entries.try_emplace(picture.get(), Entry{picture}).first->second;
  entry.lastAsked = m_round;
  if (!std::exchange(entry.isLoaded, true)) entry.texture = Load(*picture);
  return entry.texture;
}

SDL_Texture* Textures::GetFinished(const std::shared_ptr<const Picture>& picture, const Finish& finish) {
  if (!m_isSlow) return nullptr;
  constexpr std::size_t kMostCopies = 512;  // shots have each kind's colour, in the sizes of their tails
  auto& copies = m_entries.try_emplace(picture.get(), Entry{picture}).first->second.copies;
  auto found = copies.find(finish);
  if (found == copies.end()) {
    if (copies.size() >= kMostCopies) return nullptr;
    found = copies.emplace(finish, Copy{m_round, m_round}).first;
  }
  Copy& copy = found->second;
  copy.lastAsked = m_round;
  const bool canWait = finish.turn == 0;  // to turn it is as dear as to make the copy
  constexpr int kMostInAFrame = 240'000;  // pixels, or six copies: more would hold it up
  if (copy.isMade) return copy.texture;
  if (canWait && (copy.firstAsked == m_round || m_madeInFrame >= kMostInAFrame)) return nullptr;
  m_madeInFrame += std::max(finish.width * finish.height, kMostInAFrame / 6);
  copy.isMade = true;
  return copy.texture = Make(*picture, finish);
}

/// The edges keep their size, the middle fills what is left.
static Bitmap Stretched(const Bitmap& from, const Edges& edges, const Textures::Finish& finish) {
  const auto whole = [](float value) { return static_cast<int>(value); };
  const auto& [left, top, right, bottom] = finish.rim;
  const int sourceX[] = {0, whole(edges.left), from.width - whole(edges.right), from.width};
  const int sourceY[] = {0, whole(edges.top), from.height - whole(edges.bottom), from.height};
  const int x[] = {0, left, finish.width - right, finish.width};
  const int y[] = {0, top, finish.height - bottom, finish.height};
  Bitmap to{finish.width, finish.height, {}};
  to.pixels.resize(static_cast<std::size_t>(to.width) * static_cast<std::size_t>(to.height));
  for (int row = 0; row < 3; ++row) {
    for (int column = 0; column < 3; ++column) {
      const SDL_Rect source{sourceX[column], sourceY[row], sourceX[column + 1] - sourceX[column],
                            sourceY[row + 1] - sourceY[row]};
      const SDL_Rect target{x[column], y[row], x[column + 1] - x[column], y[row + 1] - y[row]};
      if (source.w > 0 && source.h > 0) Stretch(from, source, to, target);
    }
  }
  return to;
}

SDL_Texture* Textures::Make(const Picture& picture, const Finish& finish) const {
  constexpr int kLargest = 4'000'000;  // pixels
  const auto& [width, height, turn, tint, rim] = finish;
  auto bitmap = picture.missing ? std::nullopt : picture.Load();
  if (!bitmap || width <= 0 || height <= 0 || width > kLargest / height) return nullptr;
  const bool isStretched = width != bitmap->width || height != bitmap->height;
  if (!isStretched && turn == 0 && tint == Colour()) return nullptr;  // the picture itself will do
  if (isStretched) bitmap = Stretched(*bitmap, rim == Finish::Rim() ? Edges() : picture.slice, finish);
  if (turn != 0) bitmap = Turn(*bitmap, 360.0f * static_cast<float>(turn) / Finish::kTurns);
  if (tint != Colour()) Tint(*bitmap, tint);
  return Upload(*bitmap);
}

void Textures::BeginFrame() {
  m_madeInFrame = 0;
  if (++m_frame % 64 == 0) Tidy();
}

void Textures::Tidy() {
  ++m_round;
  constexpr unsigned kPatience = 30, kPatienceBeforeMade = 8;
  const auto isIdle = [&](const auto& asked) { return asked.lastAsked + kPatience <= m_round; };
  for (auto& [picture, entry] : m_entries) {
    std::erase_if(entry.copies, [&](const auto& one) {
      const Copy& copy = one.second;
      if (!copy.isMade) return copy.lastAsked + kPatienceBeforeMade <= m_round;
      if (isIdle(copy)) SDL_DestroyTexture(copy.texture);
      return isIdle(copy);
    });
    if (!m_isSlow || !isIdle(entry) || !std::exchange(entry.isLoaded, false)) continue;
    SDL_DestroyTexture(std::exchange(entry.texture, nullptr));  // its copies are enough
  }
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
  Number(texture, std::ranges::all_of(bitmap.pixels, [](std::uint32_t pixel) { return pixel >> 24 == 255; }));
  return texture;
}

}  // namespace Engine
