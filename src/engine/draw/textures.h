#pragma once
#include <memory>
#include <unordered_map>

#include "engine/draw/picture.h"

struct SDL_Renderer;
struct SDL_Texture;

namespace Engine {

/// The pictures that this renderer has loaded, each at its first use.
class Textures {
 public:
  explicit Textures(SDL_Renderer* renderer) : m_renderer(renderer) {}
  ~Textures();
  Textures(const Textures&) = delete;
  Textures& operator=(const Textures&) = delete;

  /// None when there is nothing to show.
  SDL_Texture* Get(const std::shared_ptr<const Picture>& picture);
  /// Lets go of pictures made in code that nobody holds any more.
  void Tidy();

 private:
  struct Entry {
    std::weak_ptr<const Picture> picture;  // while it stands here, no other picture gets its address
    SDL_Texture* texture;
  };
  SDL_Texture* Load(const Picture& picture) const;
  SDL_Renderer* m_renderer;
  std::unordered_map<const Picture*, Entry> m_entries;
};

}  // namespace Engine
