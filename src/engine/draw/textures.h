#pragma once
#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/draw/picture.h"
#include "engine/draw/render_target.h"

namespace Engine {

/// The textures of the pictures painted on a render target. Each is loaded at first use.
class Textures {
 public:
  explicit Textures(RenderTarget& target) : m_target(target) {}

  /// Returns the texture of a picture. Null if there is nothing to show, or if the picture was only
  /// remembered for LoadDeferred().
  const Texture* GetOrLoad(const std::shared_ptr<const Picture>& picture);
  /// The size and rotation at which a picture is drawn.
  struct PictureTransform {
    // Steps of 3.75°, so that the sectors of a wheel, 30° apart, fit together.
    static constexpr int kRotationSteps = 96;
    SlicedSize size;       // size before the rotation
    int rotationStep = 0;  // clockwise; kRotationSteps are a full turn
    bool operator==(const PictureTransform&) const = default;
  };
  /// Returns a copy of the picture with the size and rotation of `transform`, or null if the caller should
  /// draw the original. If `canWait` is true, a copy is only created after repeated requests, because a
  /// growing or shrinking picture has most sizes only briefly.
  const Texture* GetOrCreateTransformed(const std::shared_ptr<const Picture>& picture,
                                        PictureTransform transform, bool canWait = true);
  void BeginFrame();

  /// Until LoadDeferred(), GetOrLoad() only remembers pictures that aren't loaded, and returns null for them.
  void DeferLoading() { m_defersLoading = true; }
  /// Loads all remembered pictures, in several threads. Returns false if there were none.
  bool LoadDeferred();

 private:
  struct Hash {
    std::size_t operator()(const PictureTransform& transform) const;
  };
  struct Copy {
    unsigned lastUsedRound;  // value of m_round when it was last requested
    int requestCount = 0;    // number of requests in the current round
    bool isWorthCreating = false, wasCreationAttempted = false;
    std::unique_ptr<const Texture> texture = {};
  };
  struct Entry {
    // Keeps the picture's address reserved, because the address is the key of the entry.
    std::weak_ptr<const Picture> picture;
    std::unordered_map<PictureTransform, Copy, Hash> copies = {};
    std::unique_ptr<const Texture> texture = {};
    bool isLoaded = false;
    unsigned lastUsedRound = 0;
  };
  Entry& GetOrAddEntry(const std::shared_ptr<const Picture>& picture) {
    const auto found = m_entries.find(picture.get());
    return found != m_entries.end() ? found->second : m_entries[picture.get()] = {picture};
  }
  // Both are called once per round of `kFramesPerRound` frames.
  /// Decides by the requests of the last round which copies are worth creating.
  void SelectCopiesToCreate();
  /// Frees textures and copies that haven't been requested lately.
  void FreeUnusedTextures();
  std::unique_ptr<const Texture> CreateCopy(const std::shared_ptr<const Picture>& picture,
                                            const PictureTransform& transform);
  void StoreTexture(Entry& entry, const Picture& picture, std::optional<Bitmap> bitmap) const;

  RenderTarget& m_target;
  unsigned m_frame = 0, m_round = 0;
  // `m_createdPixelsInFrame`: pixels of the copies created in this frame; small copies count as larger than
  // they are. `m_cachedPixels`: pixels of the copies that the last FreeUnusedTextures() kept.
  int m_createdPixelsInFrame = 0, m_cachedPixels = 0;
  std::unordered_map<const Picture*, Entry> m_entries;
  std::vector<std::shared_ptr<const Picture>> m_deferredPictures;
  bool m_defersLoading = false;
};

}  // namespace Engine
