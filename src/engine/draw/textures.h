#pragma once
#include <memory>
#include <unordered_map>

#include "engine/draw/colour.h"
#include "engine/draw/picture.h"

struct SDL_Renderer;
struct SDL_Texture;

namespace Engine {

/// The pictures that this renderer has loaded, each at its first use.
class Textures {
 public:
  explicit Textures(SDL_Renderer* renderer);
  ~Textures();
  Textures(const Textures&) = delete;
  Textures& operator=(const Textures&) = delete;

  /// None when there is nothing to show.
  SDL_Texture* Get(const std::shared_ptr<const Picture>& picture);
  /// How a picture is to look where it is drawn.
  struct Finish {
    static constexpr int kTurns = 64;
    int width, height;  // before it is turned
    int turn = 0;       // clockwise, in shares of kTurns
    Colour tint;
    /// How wide the edges are that keep their size while the middle is stretched.
    struct Rim {
      int left = 0, top = 0, right = 0, bottom = 0;
      bool operator==(const Rim&) const = default;
    } rim = {};
    bool operator==(const Finish&) const = default;
    struct Hash {
      std::size_t operator()(const Finish& finish) const;
    };
  };
  /// A copy with that finish, for renderers that stretch, turn and tint slowly. None before it has been asked
  /// for a while, so that what changes in each frame makes none.
  SDL_Texture* GetFinished(const std::shared_ptr<const Picture>& picture, const Finish& finish);
  void BeginFrame();

 private:
  struct Copy {
    unsigned firstAsked, lastAsked;  // in which round of tidying
    bool isMade = false;
    SDL_Texture* texture = nullptr;
  };
  struct Entry {
    std::weak_ptr<const Picture> picture;  // while it stands here, no other picture gets its address
    std::unordered_map<Finish, Copy, Finish::Hash> copies = {};
    SDL_Texture* texture = nullptr;
    bool isLoaded = false;
    unsigned lastAsked = 0;
  };
  /// Now and then: lets go of pictures made in code that nobody holds any more, and of copies without use.
  void Tidy();
  static void Destroy(const Entry& entry);
  SDL_Texture* Load(const Picture& picture) const;
  SDL_Texture* Upload(const Bitmap& bitmap) const;
  SDL_Texture* Make(const Picture& picture, const Finish& finish) const;
  SDL_Renderer* m_renderer;
  bool m_isSlow;
  unsigned m_frame = 0, m_round = 0;
  int m_madeInFrame = 0;  // pixels of copies
  std::unordered_map<const Picture*, Entry> m_entries;
};

}  // namespace Engine
