#pragma once
#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/draw/picture.h"
#include "engine/draw/render_target.h"

namespace Engine {

/// The textures of the pictures painted on a sheet. Each is loaded at first use.
class Textures {
 public:
  explicit Textures(RenderTarget& sheet) : m_sheet(sheet) {}

  /// Returns the texture of a picture. Null if there is nothing to show, or if the picture was only
  /// remembered for LoadMissing().
  const Texture* Get(const std::shared_ptr<const Picture>& picture);
  /// The size and rotation at which a picture is drawn.
  struct Finish {
    // Steps of 3.75°, so that the sectors of a wheel, 30° apart, fit together.
    static constexpr int kTurns = 96;
    SlicedSize size;  // size before the rotation
    int turn = 0;     // clockwise, in kTurns-ths of a full turn
    bool operator==(const Finish&) const = default;
  };
  /// Returns a copy of the picture with the size and rotation of `finish`, or null if the caller should draw
  /// the original. If `canWait` is true, a copy is only created after repeated requests, because a growing or
  /// shrinking picture has most sizes only briefly.
  const Texture* GetTransformed(const std::shared_ptr<const Picture>& picture, Finish finish,
                                bool canWait = true);
  void BeginFrame();

  /// Until LoadMissing(), Get() only remembers pictures that aren't loaded, and returns null for them.
  void NoteMissing() { m_notesMissing = true; }
  /// Loads all remembered pictures, in several threads. Returns false if there were none.
  bool LoadMissing();

 private:
  struct Hash {
    std::size_t operator()(const Finish& finish) const;
  };
  struct Copy {
    unsigned lastAsked;  // value of m_round when it was last requested
    int timesAsked = 0;  // number of requests in the current round
    bool isWorthIt = false, isMade = false;
    std::unique_ptr<const Texture> texture = {};
  };
  struct Entry {
    // Keeps the picture's address reserved, because the address is the key of the entry.
    std::weak_ptr<const Picture> picture;
    std::unordered_map<Finish, Copy, Hash> copies = {};
    std::unique_ptr<const Texture> texture = {};
    bool isLoaded = false;
    unsigned lastAsked = 0;
  };
  Entry& EntryOf(const std::shared_ptr<const Picture>& picture) {
    const auto found = m_entries.find(picture.get());
    return found != m_entries.end() ? found->second : m_entries[picture.get()] = {picture};
  }
  /// Called once per round of `kRound` frames. Frees textures and copies that haven't been requested lately,
  /// and decides which copies are worth creating.
  void Tidy();
  std::unique_ptr<const Texture> Make(const std::shared_ptr<const Picture>& picture, const Finish& finish);
  void Keep(Entry& entry, const Picture& picture, std::optional<Bitmap> bitmap) const;

  RenderTarget& m_sheet;
  unsigned m_frame = 0, m_round = 0;
  // `m_madeInFrame`: pixels of the copies created in this frame; small copies count as larger than they are.
  // `m_kept`: pixels of the copies that the last Tidy() kept.
  int m_madeInFrame = 0, m_kept = 0;
  std::unordered_map<const Picture*, Entry> m_entries;
  std::vector<std::shared_ptr<const Picture>> m_missing;
  bool m_notesMissing = false;
};

}  // namespace Engine
