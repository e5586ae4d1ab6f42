#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/component.h"
#include "engine/rect.h"

namespace Engine {

/// A node of the scene tree, with a name, a position, components and children.
class SceneObject : public Referable {
 public:
  explicit SceneObject(std::string_view objectName) : name(objectName) {}
  ~SceneObject() override;

  std::string name, tag;

  // ---- The tree, and whether objects are active
  SceneObject* Parent() const { return m_parent; }
  const std::vector<SceneObject*>& Children() const { return m_children; }  // copy it if a loop changes it
  SceneObject* Child(std::size_t index) const {
    return index < m_children.size() ? m_children[index] : nullptr;
  }
  void SetSiblingIndex(int index);
  void MakeFirstSibling() { SetSiblingIndex(0); }
  /// Returns the first child with this name, or the object at a path like "Viza/Base/Dots". Finds inactive
  /// objects as well.
  SceneObject* Find(std::string_view path) const;
  SceneObject& AddChild(std::string_view childName);
  /// A null parent means the active scene.
  void SetParent(SceneObject* parent, bool keepWorldTransform = false);
  /// Moves the object and everything below it out of its scene, so that it survives scene loads.
  void KeepAcrossScenes();

  bool IsSelfActive() const { return m_isSelfActive; }
  bool IsActiveInScene() const { return m_isActiveInScene; }
  /// Whether the object, or one above it, will be destroyed at the end of this frame.
  bool IsDying() const { return m_isDying; }
  void SetActive(bool active);

  // ---- Position and size
  Vec2 LocalPosition() const;  // the pivot's position, relative to the parent's pivot
  void SetLocalPosition(Vec2 position);
  Vec2 WorldPosition() const { return ToWorld() * Vec2{}; }
  void SetWorldPosition(Vec2 position);
  float depth = 0;     // smaller is nearer
  float rotation = 0;  // degrees, anticlockwise
  Vec2 scale{1, 1};
  Affine LocalTransform() const { return Affine::Of(LocalPosition(), rotation, scale); }
  Affine ToWorld() const;

  /// Returns the rectangle of an interface object. Turns any other object into an interface object.
  Rect& GetOrAddRect();
  bool HasRect() const { return m_rect != nullptr; }
  Vec2 Size() const;  // in canvas units; 0 without a rectangle
  void SetSize(Vec2 size);
  /// The object's rectangle, relative to its pivot and in its own units.
  Box LocalBox() const;

  // ---- Components
  template <class T>
  T& Add() {
    auto* component = new T;
    Attach(component, HooksOf<T>());
    return *component;
  }
  Component& Add(const ComponentType& type);
  const std::vector<Component*>& Components() const { return m_components; }

  /// Returns the first component of a class or interface. GetHereOrBelow() also searches the objects below,
  /// depth first, and GetHereOrAbove() those above.
  template <class T>
  T* Get() const {
    for (Component* component : m_components)
      if (T* found = dynamic_cast<T*>(component)) return found;
    return nullptr;
  }
  template <class T>
  T* GetHereOrBelow(bool includeInactive = false) const {
    if (!m_isActiveInScene && !includeInactive) return nullptr;
    if (T* found = Get<T>()) return found;
    for (SceneObject* child : m_children)
      if (T* found = child->GetHereOrBelow<T>(includeInactive)) return found;
    return nullptr;
  }
  template <class T>
  T* GetHereOrAbove() const {
    for (const SceneObject* object = this; object; object = object->m_parent)
      if (T* found = object->Get<T>()) return found;
    return nullptr;
  }
  template <class T>
  void CollectHereAndBelow(std::vector<T*>& found, bool includeInactive = false) const {
    if (!m_isActiveInScene && !includeInactive) return;
    for (Component* component : m_components)
      if (T* one = dynamic_cast<T*>(component)) found.push_back(one);
    for (SceneObject* child : m_children) child->CollectHereAndBelow(found, includeInactive);
  }
  template <class T>
  T& GetOrAdd() {
    if (T* found = Get<T>()) return *found;
    return Add<T>();
  }

 private:
  friend class Component;
  friend class Stage;
  friend struct RoutineState;
  friend struct TreeCopier;
  friend void Destroy(SceneObject*);
  friend void Destroy(Component*);
  void Attach(Component* component, std::uint8_t hooks);
  // Updates this object and those below it after a change of m_isSelfActive or m_parent.
  void UpdateActiveState();
  void UpdateInheritedFlags(bool parentActive, bool parentDying, std::vector<Component*>& changed);
  void CollectComponents(std::vector<Component*>& all) const;
  void AppendTo(SceneObject* parent);

  SceneObject* m_parent = nullptr;
  std::vector<SceneObject*> m_children;
  std::vector<Component*> m_components;
  std::unique_ptr<Rect> m_rect;
  Vec2 m_position;  // used without a rectangle
  bool m_isSelfActive = true, m_isActiveInScene = false, m_isRoot = false;
  bool m_isDestroyPending = false;  // Destroy was called on it
  bool m_isDying = false;           // it or an ancestor will be destroyed
};

}  // namespace Engine
