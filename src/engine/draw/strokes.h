#pragma once
#include <optional>
#include <vector>

#include "engine/draw/changed_areas.h"
#include "engine/draw/sheet.h"

namespace Engine {

/// What a frame is painted with, noted first. Where the last frame stays, only what differs is painted again.
class Strokes {
 public:
  explicit Strokes(Sheet& sheet) : m_sheet(sheet) {}

  void Begin(SDL_Color background);
  /// Of what follows, only this part of the screen shows.
  void SetClip(const std::optional<SDL_Rect>& clip);
  bool IsInSight(Box pixels) const;

  void Copy(const Texture& texture, const SDL_Rect& source, const Corners& corners,
            const std::array<SDL_Color, 4>& colours, float scale = 0);
  void Fill(const SDL_Rect& target, SDL_Color colour);
  /// Three points each. With a texture they show what of it lies there.
  void Triangles(std::vector<Vec2> points, SDL_Color colour, const Texture* texture = nullptr,
                 const Corners& corners = {});
  /// What is noted until the end fades as one picture.
  void BeginGroup();
  void EndGroup(std::uint8_t alpha);

  void Paint();
  void PaintAgain() { PaintArea(m_screen); }
  const std::vector<SDL_Rect>& Painted() const { return m_changes.Found(); }
  /// The screen has lost what was painted on it.
  void Forget() { m_changes.Forget(); }

 private:
  void Add(const SDL_Rect& area, Stroke stroke, std::uint64_t look);
  void PaintArea(const SDL_Rect& area);

  Sheet& m_sheet;
  SDL_Rect m_screen{}, m_clip{};
  SDL_Color m_background{};
  std::vector<Stroke> m_strokes;
  std::vector<SDL_Rect> m_areas;  // where each of them shows; close together, as they are searched often
  std::optional<std::size_t> m_openGroup;
  std::vector<std::size_t> m_shown;  // in one area, from the front; kept for its memory
  ChangedAreas m_changes;
};

}  // namespace Engine
