#pragma once
#include <memory>
#include <unordered_map>
#include <vector>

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
  /// The same in the size in which it is drawn, for renderers that scale slowly. None before it has been
  /// asked for a while.
  SDL_Texture* GetFitting(const std::shared_ptr<const Picture>& picture, int width, int height);
  /// Now and then: lets go of pictures made in code that nobody holds any more.
  void Tidy();

 private:
  struct Fitting {
    int width, height;
    unsigned firstAsked, lastAsked;  // in which round of tidying
    bool isMade = false;
    SDL_Texture* texture = nullptr;
  };
  struct Entry {
    std::weak_ptr<const Picture> picture;  // while it stands here, no other picture gets its address
    SDL_Texture* texture;
    std::vector<Fitting> fittings = {};
  };
  static void Destroy(const Entry& entry);
  SDL_Texture* Load(const Picture& picture) const;
  SDL_Texture* Upload(const Bitmap& bitmap) const;
  SDL_Renderer* m_renderer;
  bool m_scalesSlowly;
  unsigned m_round = 0;
  std::unordered_map<const Picture*, Entry> m_entries;
};

}  // namespace Engine
