#pragma once
#include <optional>

#include "engine/component_type.h"
#include "engine/ui/pointer.h"

namespace Engine {

/// Shows a part of its content, which may be longer than the view. The content follows the finger, continues
/// to move after the release, and springs back at its ends. The mouse wheel scrolls it, too.
///
///     <ScrollView anchor="fill">
///       <VerticalGroup anchor="fill-top" spacing="12"><Add component="ContentFitter" fits-width="false"/>…
///
/// It only handles drags in its own direction. Others go to the objects around it, such as a page that turns.
class ScrollView : public Component, public IDraggable, public IWheelTurned {
 public:
  bool horizontal = false;   // false: scrolls up and down
  Ref<SceneObject> content;  // the first child, unless the template sets another
  // Raised when the content is released far beyond its start or end, or the wheel is turned further there.
  // The argument is 1 at the start and -1 at the end.
  Event<int> onOverscrolled;

  /// How far the content has been scrolled, from 0 at its start to MaxPosition(). Outside of this range while
  /// the content is pulled beyond an end.
  float Position() const;
  /// Scrolls to a position immediately, and stops any movement.
  void SetPosition(float position);
  /// Scrolls to a position smoothly. Positions beyond an end count as that end.
  void GlideTo(float position);
  float MaxPosition() const { return std::max(0.0f, Length(*content) - ViewLength()); }
  float ViewLength() const { return Length(Object()); }
  /// Returns the position at which an object within the content is at the start of the view. It can be beyond
  /// MaxPosition().
  float PositionOf(const SceneObject& object) const;
  /// In canvas units per second.
  float Velocity() const { return m_velocity; }
  bool IsDragged() const { return m_isDragged; }
  bool IsAtRest() const { return !m_isDragged && !m_glideTarget && m_velocity == 0; }

  void OnCreated() override;
  /// Moves the content. Runs after the layout.
  void OnLateFrame() override;
  void OnDisabled() override;

  void OnDragPossible(PointerEvent& event) override;
  bool WantsDrag(const PointerEvent& event) const override;
  void OnDragBegin(PointerEvent& event) override;
  void OnDragMove(PointerEvent& event) override;
  void OnDragEnd(PointerEvent& event) override;
  void OnWheelTurned(float notches) override;

 protected:
  /// Keeps the visible part in place when the content before it has grown or shrunk.
  void ShiftContent(float by);

 private:
  float Length(const SceneObject& object) const { return horizontal ? object.Size().x : object.Size().y; }
  void MoveContentTo(float position);
  float DistanceBeyondEnd() const;  // distance beyond an end; negative before the start
  void UpdateDragVelocity(float seconds);
  void ApplyMomentum(float seconds);
  void SpringBack(float seconds);

  bool m_isDragged = false;
  float m_velocity = 0, m_lastPosition = 0;
  std::optional<float> m_glideTarget;
  COMPONENT(ScrollView, Component, horizontal, content, onOverscrolled, SetPosition, GlideTo)
};

}  // namespace Engine
