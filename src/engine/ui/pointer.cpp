#include "engine/ui/pointer.h"

#include <algorithm>
#include <cmath>
#include <map>

#include "engine/draw/camera.h"
#include "engine/draw/canvas.h"
#include "engine/log.h"
#include "engine/scene_object.h"
#include "engine/ui/input.h"
#include "engine/ui/last_press_position.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/selection.h"
#include "engine/world.h"
#include "engine/world_ref.h"

namespace Engine {

/// How far a finger or the mouse must move until a drag begins, in canvas units. Ignored if the event's
/// `usesDragThreshold` is false.
static constexpr float kDragThreshold = 24;

static WorldRef<SceneObject> s_selected;
SceneObject* Selection::Current() { return s_selected; }
void Selection::Set(SceneObject* object) { s_selected = Ref<SceneObject>(object); }

template <class T>
static bool HandlesEvents(const Component* component) {
  return dynamic_cast<const T*>(component) && component->IsActiveAndEnabled();
}

/// Returns the object itself, or its nearest parent, that has an enabled component with the interface T. Null
/// if there is none.
template <class T>
static SceneObject* FindReceiver(SceneObject* object) {
  for (; object; object = object->Parent())
    for (const Component* component : object->Components())
      if (HandlesEvents<T>(component)) return object;
  return nullptr;
}

/// Returns the object itself, or its nearest parent, that wants the drag. Null if there is none.
static SceneObject* FindDragReceiver(SceneObject* object, const PointerEvent& event) {
  for (; object; object = object->Parent())
    for (const Component* component : object->Components())
      if (HandlesEvents<IDraggable>(component) &&
          dynamic_cast<const IDraggable*>(component)->WantsDrag(event))
        return object;
  return nullptr;
}

/// Returns the object that a press is meant for. If a list is scrolling fast, this is the list instead of one
/// of its rows.
static SceneObject* FindPressTarget(SceneObject* front) {
  constexpr float kFastScrollVelocity = 300;  // in canvas units per second; too fast to aim at a row
  for (SceneObject* object = front; object; object = object->Parent())
    if (const auto* list = object->Get<ScrollView>();
        list && std::abs(list->Velocity()) > kFastScrollVelocity)
      return object;
  return front;
}

/// Makes a call to all enabled components of the object that have the interface T.
template <class T>
static void NotifyComponents(SceneObject* object, void (T::*call)(PointerEvent&), PointerEvent& event) {
  if (!object) return;
  const std::vector<Component*> components = object->Components();
  for (Component* component : components)
    if (HandlesEvents<T>(component))
      CatchAndLog("pointer call", [&] { (dynamic_cast<T*>(component)->*call)(event); });
}

static PerWorld<Vec2> s_lastPressPosition;
Vec2 LastPressPosition() { return *s_lastPressPosition; }

/// The state of a finger or the mouse, kept between frames.
class Pointer {
 public:
  void MoveTo(Vec2 position) {
    m_event.delta = m_hasPosition ? position - m_event.position : Vec2{};
    m_event.position = position;
    m_event.touchTargets = FindTouchTargets(position);
    m_hasPosition = true;
    SetHovered(FindReceiver<IHovered>(FrontObject()));
    if (m_isDown && m_event.delta != Vec2{}) Drag();
  }

  void Press() {
    m_isDown = true;
    m_event.pressPosition = *s_lastPressPosition = m_event.position;
    m_event.isDragging = false;
    m_event.usesDragThreshold = true;
    SceneObject* front = FindPressTarget(FrontObject());
    Select(front);
    m_touchUpTarget = FindReceiver<ITouchUp>(front);
    m_tapTarget = FindReceiver<ITapped>(front);
    m_dragTarget = FindReceiver<IDraggable>(front);
    NotifyComponents(FindReceiver<ITouchDown>(front), &ITouchDown::OnTouchDown, m_event);
    for (Ref<SceneObject> around = m_dragTarget; around; around = FindReceiver<IDraggable>(around->Parent()))
      NotifyComponents(around.Get(), &IDraggable::OnDragPossible, m_event);
  }

  void Release() {
    if (!m_isDown) return;
    m_isDown = false;
    NotifyTouchUp();
    if (m_tapTarget && m_tapTarget == FindReceiver<ITapped>(FrontObject()))
      NotifyComponents(m_tapTarget.Get(), &ITapped::OnTapped, m_event);
    if (m_event.isDragging) NotifyComponents(m_dragTarget.Get(), &IDraggable::OnDragEnd, m_event);
    m_event.isDragging = false;
  }

  /// Ends the press, the drag and the hovering, because the finger or mouse has gone.
  void Leave() {
    if (m_hasPosition) MoveTo(m_event.position);
    Release();
    SetHovered(nullptr);
  }

  void TurnWheel(float notches) {
    SceneObject* object = FindReceiver<IWheelTurned>(FrontObject());
    if (!object || notches == 0) return;
    for (Component* component : std::vector(object->Components()))
      if (HandlesEvents<IWheelTurned>(component))
        CatchAndLog("wheel", [&] { dynamic_cast<IWheelTurned*>(component)->OnWheelTurned(notches); });
  }

  void SetIndex(int index) { m_event.pointer = index; }

 private:
  SceneObject* FrontObject() const {
    return m_event.touchTargets.empty() ? nullptr : m_event.touchTargets.front();
  }

  void SetHovered(SceneObject* object) {
    if (m_hovered == object) return;
    NotifyComponents(m_hovered.Get(), &IHovered::OnTouchExit, m_event);
    m_hovered = object;
    NotifyComponents(object, &IHovered::OnTouchEnter, m_event);
  }

  static void Select(SceneObject* object) {
    for (; object; object = object->Parent())
      for (const Component* component : object->Components())
        if (HandlesEvents<ISelectable>(component) &&
            dynamic_cast<const ISelectable*>(component)->CanBeSelected())
          return Selection::Set(object);
    Selection::Set(nullptr);
  }

  void Drag() {
    if (!m_event.isDragging) {
      const float distance = (m_event.position - m_event.pressPosition).Length() * Canvas::kMinHeight;
      if (!m_dragTarget || (m_event.usesDragThreshold && distance < kDragThreshold * ScreenSize().y)) return;
      SceneObject* receiver = FindDragReceiver(m_dragTarget.Get(), m_event);
      if (!receiver) return;
      m_dragTarget = receiver;
      m_event.isDragging = true;
      m_tapTarget = nullptr;
      if (m_touchUpTarget != m_dragTarget)
        NotifyTouchUp();  // a button in a list is released when the list is dragged
      NotifyComponents(m_dragTarget.Get(), &IDraggable::OnDragBegin, m_event);
    }
    NotifyComponents(m_dragTarget.Get(), &IDraggable::OnDragMove, m_event);
  }

  void NotifyTouchUp() {
    NotifyComponents(std::exchange(m_touchUpTarget, nullptr).Get(), &ITouchUp::OnTouchUp, m_event);
  }

  PointerEvent m_event;
  bool m_hasPosition = false, m_isDown = false;
  // The objects that receive the pointer's events
  Ref<SceneObject> m_hovered, m_touchUpTarget, m_tapTarget, m_dragTarget;
};

static PerWorld<std::map<int, Pointer>> s_pointers;

static void DispatchTouch(const Touch& touch) {
  Pointer& pointer = (*s_pointers)[touch.index];
  pointer.SetIndex(touch.index);
  if (touch.began) pointer.Leave();  // ends an earlier touch that was lifted in the same frame
  pointer.MoveTo(touch.position);
  if (touch.began) pointer.Press();
  if (touch.lifted) pointer.Leave();
}

static void DispatchMouse(const Input& input) {
  Pointer& pointer = (*s_pointers)[PointerEvent::kMouse];
  pointer.MoveTo(input.mouse);
  pointer.TurnWheel(input.wheel);
  if (input.primaryPressed) {
    pointer.Release();
    pointer.Press();
  }
  if (!input.primaryHeld) pointer.Release();
}

void DispatchPointers() {
  // Nothing to do, for example in a world without a screen.
  if (CurrentInput().touches.empty() && !CurrentInput().hasMouse && s_pointers->empty()) return;
  const Input input = CurrentInput();
  const bool usesMouse = input.hasMouse && !input.usesTouch;
  const auto isPresent = [&](int pointer) {
    if (pointer == PointerEvent::kMouse) return usesMouse;
    return std::any_of(input.touches.begin(), input.touches.end(),
                       [=](const Touch& touch) { return touch.index == pointer; });
  };
  for (auto& [index, pointer] : *s_pointers)
    if (!isPresent(index)) pointer.Leave();
  std::erase_if(*s_pointers, [&](const auto& pointer) { return !isPresent(pointer.first); });
  for (const Touch& touch : input.touches) DispatchTouch(touch);
  if (usesMouse) DispatchMouse(input);
}

}  // namespace Engine
