#pragma once
#include <optional>

#include "engine/component_type.h"
#include "engine/ui/pointer.h"

namespace Engine {

/// A window onto content that may be longer. The content follows the finger or the mouse wheel, glides on,
/// and springs back at its ends.
///
///     <ScrollView anchor="fill">
///       <VerticalGroup anchor="fill-top" spacing="12"><Add component="ContentFitter" fits-width="false"/>…
///
/// Only drags along it are its own: the others go to what lies around it, a page that turns for example.
class ScrollView : public Component, public IDraggable, public IWheelTurned {
 public:
  bool horizontal = false;    // else it goes up and down
  Ref<SceneObject> content;   // the first child, unless the template names another
  Event<int> onPullReleased;  // let go well beyond an end, or the wheel turns on: 1 at the start, else -1

  /// How far the content has gone, from 0 at its start to `Limit`; beyond them while it is pulled.
  float Position() const;
  /// At once; it then rests there.
  void SetPosition(float position);
  /// Goes there on its own. Places beyond an end count as that end.
  void GlideTo(float position);
  float Limit() const { return std::max(0.0f, Length(*content) - ViewLength()); }
  float ViewLength() const { return Length(Object()); }
  /// The position at which an object within the content begins the view; it may lie beyond `Limit`.
  float PositionOf(const SceneObject& object) const;
  /// Canvas units in a second.
  float Velocity() const { return m_velocity; }
  bool IsDragged() const { return m_isDragged; }
  /// Nothing moves it.
  bool IsAtRest() const { return !m_isDragged && !m_goal && m_velocity == 0; }

  void OnCreated() override;
  /// After the layout: a subclass that follows the position calls this first.
  void OnLateFrame() override;
  void OnDisabled() override;

  void OnDragPossible(PointerEvent& event) override;
  bool WantsDrag(const PointerEvent& event) const override;
  void OnDragBegin(PointerEvent& event) override;
  void OnDragMove(PointerEvent& event) override;
  void OnDragEnd(PointerEvent& event) override;
  void OnWheelTurned(float notches) override;

 protected:
  /// The content has grown or shrunk above what is seen: that stays where it is.
  void Shift(float by);

 private:
  float Length(const SceneObject& object) const { return horizontal ? object.Size().x : object.Size().y; }
  void Place(float position);
  float Beyond() const;  // an end: negative before the start
  void Follow(float seconds);
  void Glide(float seconds);
  void SpringBack(float seconds);

  bool m_isDragged = false;
  float m_velocity = 0, m_before = 0;
  std::optional<float> m_goal;
  COMPONENT(ScrollView, Component, horizontal, content, onPullReleased, SetPosition, GlideTo)
};

}  // namespace Engine
