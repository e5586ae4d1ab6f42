#pragma once
#include <SDL.h>

#include <cstdint>
#include <optional>
#include <span>
#include <vector>

#include "engine/draw/changed_areas.h"
#include "engine/geometry.h"

namespace Engine {

/// What a frame is painted with, noted first. A renderer without a graphics card then paints again only where
/// something differs from the last frame.
class Strokes {
 public:
  explicit Strokes(SDL_Renderer* renderer);
  ~Strokes();
  Strokes(const Strokes&) = delete;
  Strokes& operator=(const Strokes&) = delete;

  void Begin(SDL_Color background);
  /// Of what follows, only this part of the screen shows.
  void SetClip(const std::optional<SDL_Rect>& clip);
  bool IsInSight(Box pixels) const;

  struct Manner {
    SDL_Color colour;
    SDL_BlendMode blend = SDL_BLENDMODE_BLEND;
    double degrees = 0;  // around the middle
    int flip = SDL_FLIP_NONE;
  };
  void Copy(SDL_Texture* texture, const SDL_Rect& source, const SDL_FRect& target, const Manner& manner);
  void Fill(const SDL_Rect& target, SDL_Color colour);
  /// Three corners each, by their index. The corners bring their colours; without a texture these are all.
  void Triangles(SDL_Texture* texture, std::span<const SDL_Vertex> corners, std::span<const int> triangles);
  /// What is noted until the end fades as one picture.
  void BeginGroup();
  void EndGroup(std::uint8_t alpha);

  void Paint();
  /// The screen has lost what was painted on it.
  void Forget() { m_changes.Forget(); }

 private:
  enum class Kind { Picture, Rectangle, Triangles, GroupBegin, GroupEnd };
  struct Range {
    std::size_t first = 0, count = 0;
  };
  struct Stroke {
    Kind kind;
    SDL_Rect area;  // where it shows
    SDL_Texture* texture = nullptr;
    SDL_Rect source{};
    SDL_FRect target{};
    Manner manner{};
    Range corners{}, triangles{};
  };
  void Add(const Stroke& stroke, std::uint64_t look);
  std::size_t FirstToShow(const SDL_Rect& area) const;
  void PaintArea(const SDL_Rect& area);
  void PaintStroke(const Stroke& stroke, const SDL_Rect& seen);
  void PaintGroup(const Stroke& end, const SDL_Rect& seen);
  bool HasGroupTexture();

  SDL_Renderer* m_renderer;
  bool m_isSlow;
  SDL_Rect m_screen{}, m_clip{};
  SDL_Color m_background{};
  std::vector<Stroke> m_strokes;
  std::vector<SDL_Vertex> m_corners;
  std::vector<int> m_triangles;
  std::optional<std::size_t> m_openGroup;
  SDL_Texture* m_group = nullptr;
  ChangedAreas m_changes;
};

}  // namespace Engine
