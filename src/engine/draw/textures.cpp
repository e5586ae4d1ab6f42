#include "engine/draw/textures.h"

#include <SDL_error.h>

#include <algorithm>
#include <atomic>
#include <thread>
#include <utility>

#include "engine/log.h"

namespace Engine {

static constexpr int kRound = 64;  // number of frames between two calls of Tidy()

std::size_t Textures::Hash::operator()(const Finish& finish) const {
  std::size_t hash = 0;
  for (const int part : {finish.size.width << 16 ^ finish.size.height, finish.turn})
    hash = (hash ^ static_cast<std::size_t>(part)) * 0x9E3779B97F4A7C15;
  return hash ^ hash >> 32;
}

const Texture* Textures::Get(const std::shared_ptr<const Picture>& picture) {
  Entry& entry = EntryOf(picture);
  entry.lastAsked = m_round;
  if (!entry.isLoaded) {
    if (m_notesMissing) {
      m_missing.push_back(picture);
      return nullptr;
    }
    Keep(entry, *picture, picture->Load());
  }
  return entry.texture.get();
}

bool Textures::LoadMissing() {
  m_notesMissing = false;
  if (m_missing.empty()) return false;
  std::ranges::sort(m_missing);
  const auto [first, end] = std::ranges::unique(m_missing);
  m_missing.erase(first, end);
  std::vector<std::optional<Bitmap>> bitmaps(m_missing.size());
  std::atomic<std::size_t> next = 0;
  const auto load = [&] {
    for (std::size_t i = next++; i < bitmaps.size(); i = next++) bitmaps[i] = m_missing[i]->Load();
  };
  {
    std::vector<std::jthread> others;
    const std::size_t most = std::min<std::size_t>(std::thread::hardware_concurrency(), bitmaps.size());
    for (std::size_t i = 1; i < most; ++i) others.emplace_back(load);
    load();
  }
  for (std::size_t i = 0; i < bitmaps.size(); ++i)
    Keep(EntryOf(m_missing[i]), *m_missing[i], std::exchange(bitmaps[i], std::nullopt));
  m_missing.clear();
  return true;
}

const Texture* Textures::GetTransformed(const std::shared_ptr<const Picture>& picture, Finish finish,
                                        bool canWait) {
  constexpr std::size_t kMostCopies = 512;  // for each picture
  constexpr int kLargest = 4'000'000;       // pixels
  // In pixels. Limits how many copies are created in one frame, so that the frame isn't delayed. Each copy
  // counts as at least a sixth of this limit.
  constexpr int kMostInAFrame = 240'000;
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
  if (m_notesMissing && !Get(picture)) return nullptr;
  m_madeInFrame += std::max(width * height, kMostInAFrame / 6);
  copy.isMade = true;
  copy.texture = Make(picture, finish);
  return copy.texture.get();
}

std::unique_ptr<const Texture> Textures::Make(const std::shared_ptr<const Picture>& picture,
                                              const Finish& finish) {
  const auto& [size, turn] = finish;
  if (turn != 0) {
    const Texture* upright = GetTransformed(picture, {size}, false);
    if (!upright) upright = Get(picture);  // the original usually has that size already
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
  constexpr unsigned kPatience = 30, kPatienceBeforeMade = 8, kPatienceWhenFull = 4;
  constexpr int kLarge = 256 * 256, kFull = 40'000'000;  // pixels
  const unsigned patience = std::exchange(m_kept, 0) > kFull ? kPatienceWhenFull : kPatience;
  for (auto& [picture, entry] : m_entries) {
    for (auto& [finish, copy] : entry.copies) {
      const bool isLarge = finish.size.width * finish.size.height > kLarge;
      copy.isWorthIt |= std::exchange(copy.timesAsked, 0) >= (isLarge ? kRound / 2 : 1);
    }
    std::erase_if(entry.copies, [&](const auto& one) {
      const Copy& copy = one.second;
      const bool isOver = copy.lastAsked + (copy.isMade ? patience : kPatienceBeforeMade) <= m_round;
      if (!isOver && copy.texture) m_kept += copy.texture->width * copy.texture->height;
      return isOver;
    });
    // the picture is out of sight, or only its copies are drawn
    if (entry.lastAsked + kPatience <= m_round) {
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

void Textures::Keep(Entry& entry, const Picture& picture, std::optional<Bitmap> bitmap) const {
  entry.isLoaded = true;
  if (!bitmap) bitmap = Placeholder();
  if (bitmap->pixels.empty()) return;
  entry.texture = m_sheet.Make(std::move(*bitmap));
  if (!entry.texture)
    LogWarning("Can't create a texture for the picture " + picture.name + ": " + SDL_GetError());
}

}  // namespace Engine
