#pragma once
#include <memory>
#include <optional>
#include <unordered_map>
#include <vector>

#include "engine/draw/picture.h"
#include "engine/draw/sheet.h"

namespace Engine {

/// The pictures that have been painted on a sheet, each loaded at its first use.
class Textures {
 public:
  explicit Textures(Sheet& sheet) : m_sheet(sheet) {}

  /// None when there is nothing to show.
  const Texture* Get(const std::shared_ptr<const Picture>& picture);
  /// How a picture is to look where it is drawn.
  struct Finish {
    static constexpr int kTurns = 96;  // so that the twelfths of a wheel fit together
    SlicedSize size;                   // before it is turned
    int turn = 0;                      // clockwise, in shares of kTurns
    bool operator==(const Finish&) const = default;
  };
  /// A copy with that finish, where it is quicker to paint. None before it has been asked for a while, a
  /// large one in most frames, so that what grows and shrinks makes none; unless it can't wait.
  const Texture* GetFinished(const std::shared_ptr<const Picture>& picture, Finish finish,
                             bool canWait = true);
  void BeginFrame();

  /// From now on, pictures that aren't loaded are only noted, and not given out.
  void NoteMissing() { m_notesMissing = true; }
  /// Loads them all, on several processors. False when there were none.
  bool LoadMissing();

 private:
  struct Hash {
    std::size_t operator()(const Finish& finish) const;
  };
  struct Copy {
    unsigned lastAsked;  // in which round of tidying
    int timesAsked = 0;  // in this one
    bool isWorthIt = false, isMade = false;
    std::unique_ptr<const Texture> texture = {};
  };
  struct Entry {
    std::weak_ptr<const Picture> picture;  // while it stands here, no other picture gets its address
    std::unordered_map<Finish, Copy, Hash> copies = {};
    std::unique_ptr<const Texture> texture = {};
    bool isLoaded = false;
    unsigned lastAsked = 0;
  };
  Entry& EntryOf(const std::shared_ptr<const Picture>& picture) {
    const auto found = m_entries.find(picture.get());
    return found != m_entries.end() ? found->second : m_entries[picture.get()] = {picture};
  }
  /// Now and then: lets go of pictures made in code that nobody holds any more, and of copies without use.
  void Tidy();
  std::unique_ptr<const Texture> Make(const std::shared_ptr<const Picture>& picture, const Finish& finish);
  void Keep(Entry& entry, const Picture& picture, std::optional<Bitmap> bitmap) const;

  Sheet& m_sheet;
  unsigned m_frame = 0, m_round = 0;
  int m_madeInFrame = 0, m_kept = 0;  // pixels of copies
  std::unordered_map<const Picture*, Entry> m_entries;
  std::vector<std::shared_ptr<const Picture>> m_missing;
  bool m_notesMissing = false;
};

}  // namespace Engine
