#pragma once
#include <optional>
#include <vector>

#include "engine/draw/changed_areas.h"
#include "engine/draw/render_target.h"

namespace Engine {

/// Collects all draw commands of a frame before painting them. If the render target keeps the last frame,
/// only the changes are painted.
class DrawList {
 public:
  explicit DrawList(RenderTarget& target) : m_target(target) {}

  void BeginFrame(SDL_Color background);
  /// Sets the clip rectangle; null removes it.
  void SetClip(const std::optional<SDL_Rect>& clip);
  bool IsVisible(Box pixels) const;

  void AddPicture(const Texture& texture, const SDL_Rect& source, const Corners& corners,
                  const std::array<SDL_Color, 4>& colours, float scale = 0);
  void AddRectangle(const SDL_Rect& target, SDL_Color colour);
  /// Draws triangles. Each has three consecutive `points`. A texture is stretched between `corners`, but only
  /// visible within the triangles.
  void AddTriangles(std::vector<Vec2> points, SDL_Color colour, const Texture* texture = nullptr,
                    const Corners& corners = {});
  /// Everything added until EndGroup() is painted as one picture, with the alpha given there.
  void BeginGroup();
  void EndGroup(std::uint8_t alpha);

  void Paint();
  void RepaintAll() { PaintArea(m_screen); }
  const std::vector<SDL_Rect>& PaintedAreas() const { return m_changedAreas.LastChanges(); }
  /// Forgets the last frame, so that the next one is painted completely.
  void ForgetLastFrame() { m_changedAreas.ForgetLastFrame(); }

 private:
  void Add(const SDL_Rect& area, DrawCommand command, std::uint64_t hash);
  void PaintArea(const SDL_Rect& area);

  RenderTarget& m_target;
  SDL_Rect m_screen{}, m_clip{};
  SDL_Color m_background{};
  std::vector<DrawCommand> m_commands;
  // The visible area of each command; a separate vector, because it is searched often.
  std::vector<SDL_Rect> m_commandAreas;
  std::optional<std::size_t> m_openGroupIndex;
  // Commands in the area being painted, from front to back; a member to reuse its memory.
  std::vector<std::size_t> m_visibleCommands;
  ChangedAreas m_changedAreas;
};

}  // namespace Engine
