#include "engine/draw/textures.h"

#include <SDL_error.h>

#include <algorithm>

#include "engine/log.h"

namespace Engine {

static constexpr int kRound = 64;  // frames

std::size_t Textures::Hash::operator()(const Finish& finish) const {
  std::size_t hash = 0;
  for (const int part : {finish.size.width << 16 ^ finish.size.height, finish.turn})
    hash = (hash ^ static_cast<std::size_t>(part)) * 0x9E3779B97F4A7C15;
  return hash ^ hash >> 32;
}

const Texture* Textures::Get(const std::shared_ptr<const Picture>& picture) {
  Entry& entry = EntryOf(picture);
  entry.lastAsked = m_round;
  if (!std::exchange(entry.isLoaded, true)) entry.texture = Load(*picture);
  return entry.texture.get();
}

const Texture* Textures::GetFinished(const std::shared_ptr<const Picture>& picture, Finish finish,
                                     bool canWait) {
  constexpr std::size_t kMostCopies = 512;  // sparks have many angles and sizes
  constexpr int kLargest = 4'000'000;       // pixels
  constexpr int kMostInAFrame = 240'000;    // pixels, or six copies: more would hold it up
  const auto [width, height] = std::pair(finish.size.width, finish.size.height);
  if (!m_sheet.Stays() || width <= 0 || height <= 0 || width > kLargest / height) return nullptr;
  Entry& entry = EntryOf(picture);
  auto found = entry.copies.find(finish);
  if (found == entry.copies.end()) {
    if (entry.copies.size() >= kMostCopies) return nullptr;
    found = entry.copies.emplace(finish, Copy{m_round}).first;
  }
  Copy& copy = found->second;
  copy.lastAsked = m_round;
  ++copy.timesAsked;
  if (copy.isMade) return copy.texture.get();
  if (canWait && (!copy.isWorthIt || m_madeInFrame >= kMostInAFrame)) return nullptr;
  m_madeInFrame += std::max(width * height, kMostInAFrame / 6);
  copy.isMade = true;
  copy.texture = Make(picture, finish);
  return copy.texture.get();
}

std::unique_ptr<const Texture> Textures::Make(const std::shared_ptr<const Picture>& picture,
                                              const Finish& finish) {
  const auto& [size, turn] = finish;
  if (turn != 0) {
    const Texture* upright = GetFinished(picture, {size}, false);
    if (!upright) upright = Get(picture);  // it has that size
    return upright ? m_sheet.Turn(*upright, 360.0f * static_cast<float>(turn) / Finish::kTurns) : nullptr;
  }
  const Texture* texture = Get(picture);
  if (!texture || (size.width == texture->width && size.height == texture->height)) return nullptr;
  const auto whole = [](float value) { return static_cast<int>(value); };
  const Edges edges = size.left + size.right + size.top + size.bottom > 0 ? picture->slice : Edges();
  return m_sheet.Stretch(*texture,
                         {texture->width, texture->height, whole(edges.left), whole(edges.top),
                          whole(edges.right), whole(edges.bottom)},
                         size);
}

void Textures::BeginFrame() {
  m_madeInFrame = 0;
  if (++m_frame % kRound == 0) Tidy();
}

void Textures::Tidy() {
  ++m_round;
  constexpr unsigned kPatience = 30, kPatienceBeforeMade = 8;
  constexpr int kLarge = 256 * 256;  // pixels
  for (auto& [picture, entry] : m_entries) {
    for (auto& [finish, copy] : entry.copies) {
      const bool isLarge = finish.size.width * finish.size.height > kLarge;
      copy.isWorthIt |= std::exchange(copy.timesAsked, 0) >= (isLarge ? kRound / 2 : 1);
    }
    std::erase_if(entry.copies, [&](const auto& one) {
      const Copy& copy = one.second;
      return copy.lastAsked + (copy.isMade ? kPatience : kPatienceBeforeMade) <= m_round;
    });
    if (entry.lastAsked + kPatience <= m_round) {  // it is out of sight, or its copies are enough
      entry.isLoaded = false;
      entry.texture.reset();
    }
  }
  std::erase_if(m_entries, [](const auto& entry) { return entry.second.picture.expired(); });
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

std::unique_ptr<const Texture> Textures::Load(const Picture& picture) const {
  auto bitmap = picture.missing ? Placeholder() : picture.Load();
  if (!bitmap) bitmap = Placeholder();
  if (bitmap->pixels.empty()) return nullptr;
  auto texture = m_sheet.Make(*bitmap);
  if (!texture) LogWarning("The picture " + picture.name + " finds no room: " + SDL_GetError());
  return texture;
}

}  // namespace Engine
