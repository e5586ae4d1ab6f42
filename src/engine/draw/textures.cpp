#include "engine/draw/textures.h"

#include <SDL_error.h>

#include <algorithm>
#include <atomic>
#include <thread>
#include <utility>

#include "engine/log.h"

namespace Engine {

static constexpr int kFramesPerRound = 64;  // number of frames between two calls of FreeUnusedTextures()

std::size_t Textures::Hash::operator()(const PictureTransform& transform) const {
  std::size_t hash = 0;
  for (const int part : {transform.size.width << 16 ^ transform.size.height, transform.rotationStep})
    hash = (hash ^ static_cast<std::size_t>(part)) * 0x9E3779B97F4A7C15;
  return hash ^ hash >> 32;
}

const Texture* Textures::GetOrLoad(const std::shared_ptr<const Picture>& picture) {
  Entry& entry = GetOrAddEntry(picture);
  entry.lastUsedRound = m_round;
  if (!entry.isLoaded) {
    if (m_defersLoading) {
      m_deferredPictures.push_back(picture);
      return nullptr;
    }
    StoreTexture(entry, *picture, picture->Load());
  }
  return entry.texture.get();
}

bool Textures::LoadDeferred() {
  m_defersLoading = false;
  if (m_deferredPictures.empty()) return false;
  std::ranges::sort(m_deferredPictures);
  const auto [first, end] = std::ranges::unique(m_deferredPictures);
  m_deferredPictures.erase(first, end);
  std::vector<std::optional<Bitmap>> bitmaps(m_deferredPictures.size());
  std::atomic<std::size_t> next = 0;
  const auto load = [&] {
    for (std::size_t i = next++; i < bitmaps.size(); i = next++) bitmaps[i] = m_deferredPictures[i]->Load();
  };
  {
    std::vector<std::jthread> threads;
    const std::size_t threadCount =
        std::min<std::size_t>(std::thread::hardware_concurrency(), bitmaps.size());
    for (std::size_t i = 1; i < threadCount; ++i) threads.emplace_back(load);
    load();
  }
  for (std::size_t i = 0; i < bitmaps.size(); ++i)
    StoreTexture(GetOrAddEntry(m_deferredPictures[i]), *m_deferredPictures[i],
                 std::exchange(bitmaps[i], std::nullopt));
  m_deferredPictures.clear();
  return true;
}

const Texture* Textures::GetOrCreateTransformed(const std::shared_ptr<const Picture>& picture,
                                                PictureTransform transform, bool canWait) {
  constexpr std::size_t kMaxCopies = 512;  // for each picture
  constexpr int kMaxCopyPixels = 4'000'000;
  // In pixels. Limits how many copies are created in one frame, so that the frame isn't delayed. Each copy
  // counts as at least a sixth of this limit.
  constexpr int kMaxPixelsPerFrame = 240'000;
  const auto [width, height] = std::pair(transform.size.width, transform.size.height);
  if (!m_target.KeepsLastFrame() || width <= 0 || height <= 0 || width > kMaxCopyPixels / height)
    return nullptr;
  Entry& entry = GetOrAddEntry(picture);
  auto found = entry.copies.find(transform);
  if (found == entry.copies.end()) {
    if (entry.copies.size() >= kMaxCopies) return nullptr;
    found = entry.copies.emplace(transform, Copy{m_round}).first;
  }
  Copy& copy = found->second;
  copy.lastUsedRound = m_round;
  ++copy.requestCount;
  if (copy.wasCreationAttempted) return copy.texture.get();
  if (canWait && (!copy.isWorthCreating || m_createdPixelsInFrame >= kMaxPixelsPerFrame)) return nullptr;
  if (m_defersLoading && !GetOrLoad(picture)) return nullptr;
  m_createdPixelsInFrame += std::max(width * height, kMaxPixelsPerFrame / 6);
  copy.wasCreationAttempted = true;
  copy.texture = CreateCopy(picture, transform);
  return copy.texture.get();
}

std::unique_ptr<const Texture> Textures::CreateCopy(const std::shared_ptr<const Picture>& picture,
                                                    const PictureTransform& transform) {
  const auto& [size, turn] = transform;
  if (turn != 0) {
    const Texture* uprightTexture = GetOrCreateTransformed(picture, {size}, false);
    if (!uprightTexture) uprightTexture = GetOrLoad(picture);  // the original usually has that size already
    return uprightTexture ? m_target.CreateRotated(*uprightTexture, 360.0f * static_cast<float>(turn) /
                                                                        PictureTransform::kRotationSteps)
                          : nullptr;
  }
  const Texture* texture = GetOrLoad(picture);
  if (!texture || (size.width == texture->width && size.height == texture->height)) return nullptr;
  const auto whole = [](float value) { return static_cast<int>(value); };
  const Edges edges = size.left + size.right + size.top + size.bottom > 0 ? picture->sliceEdges : Edges();
  return m_target.CreateStretched(*texture,
                                  {texture->width, texture->height, whole(edges.left), whole(edges.top),
                                   whole(edges.right), whole(edges.bottom)},
                                  size);
}

void Textures::BeginFrame() {
  m_createdPixelsInFrame = 0;
  if (++m_frame % kFramesPerRound != 0) return;
  ++m_round;
  SelectCopiesToCreate();
  FreeUnusedTextures();
}

void Textures::SelectCopiesToCreate() {
  constexpr int kMinLargePixels = 256 * 256;
  for (auto& [picture, entry] : m_entries) {
    for (auto& [transform, copy] : entry.copies) {
      const bool isLarge = transform.size.width * transform.size.height > kMinLargePixels;
      copy.isWorthCreating |= std::exchange(copy.requestCount, 0) >= (isLarge ? kFramesPerRound / 2 : 1);
    }
  }
}

void Textures::FreeUnusedTextures() {
  constexpr unsigned kMaxUnusedRounds = 30, kMaxUnusedRoundsBeforeCreation = 8, kMaxUnusedRoundsWhenFull = 4;
  constexpr int kFullCachePixels = 40'000'000;
  const unsigned maxUnusedRounds =
      std::exchange(m_cachedPixels, 0) > kFullCachePixels ? kMaxUnusedRoundsWhenFull : kMaxUnusedRounds;
  for (auto& [picture, entry] : m_entries) {
    std::erase_if(entry.copies, [&](const auto& one) {
      const Copy& copy = one.second;
      const bool isUnused =
          copy.lastUsedRound +
              (copy.wasCreationAttempted ? maxUnusedRounds : kMaxUnusedRoundsBeforeCreation) <=
          m_round;
      if (!isUnused && copy.texture) m_cachedPixels += copy.texture->width * copy.texture->height;
      return isUnused;
    });
    // the picture is out of sight, or only its copies are drawn
    if (entry.lastUsedRound + kMaxUnusedRounds <= m_round) {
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

void Textures::StoreTexture(Entry& entry, const Picture& picture, std::optional<Bitmap> bitmap) const {
  entry.isLoaded = true;
  if (!bitmap) bitmap = Placeholder();
  if (bitmap->pixels.empty()) return;
  entry.texture = m_target.CreateTexture(std::move(*bitmap));
  if (!entry.texture)
    LogWarning("Can't create a texture for the picture " + picture.name + ": " + SDL_GetError());
}

}  // namespace Engine
