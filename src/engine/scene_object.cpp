#include "engine/scene_object.h"

#include <algorithm>
#include <stdexcept>

#include "engine/component_type.h"
#include "engine/stage.h"
#include "engine/world.h"

namespace Engine {

/// Removes one element. std::erase would check every element, which is slow for long lists.
template <class T>
static void RemoveOne(std::vector<T*>& list, T* one) {
  if (const auto at = std::find(list.begin(), list.end(), one); at != list.end()) list.erase(at);
}

void ThrowNullRef() { throw std::logic_error("a null Ref was used: its target is unset or was destroyed"); }

SceneObject::~SceneObject() {
  for (SceneObject* child : m_children) delete child;
  for (Component* component : m_components) delete component;
}

// ---- The tree

void SceneObject::SetSiblingIndex(int index) {
  if (!m_parent) return;
  auto& all = m_parent->m_children;
  RemoveOne(all, this);
  all.insert(all.begin() + std::clamp<std::ptrdiff_t>(index, 0, std::ssize(all)), this);
}

SceneObject* SceneObject::Find(std::string_view path) const {
  const std::size_t slash = path.find('/');
  for (SceneObject* child : m_children) {
    if (child->name != path.substr(0, slash)) continue;
    return slash == path.npos ? child : child->Find(path.substr(slash + 1));
  }
  return nullptr;
}

SceneObject& SceneObject::AddChild(std::string_view childName) {
  auto* child = new SceneObject(childName);
  child->AppendTo(this);
  return *child;
}

void SceneObject::AppendTo(SceneObject* parent) {
  if (m_parent) RemoveOne(m_parent->m_children, this);
  m_parent = parent;
  parent->m_children.push_back(this);
  UpdateActiveState();
}

void SceneObject::SetParent(SceneObject* parent, bool keepWorldTransform) {
  if (!parent) parent = &World::Current().GetStage().ActiveScene();
  if (parent == m_parent) return;
  const Affine before = keepWorldTransform ? ToWorld() : Affine();
  AppendTo(parent);
  if (!keepWorldTransform) return;
  const Affine transform = parent->ToWorld().Inverse() * before;
  rotation = transform.Degrees();
  scale = {transform.ScaleX(), transform.ScaleY()};
  SetLocalPosition({transform.x, transform.y});
}

void SceneObject::KeepAcrossScenes() {
  SceneObject& root = World::Current().GetStage().Root();
  if (m_parent != &root) AppendTo(&root);
}

void SceneObject::SetActive(bool active) {
  if (m_isSelfActive == active) return;
  m_isSelfActive = active;
  UpdateActiveState();
}

void SceneObject::UpdateInheritedFlags(bool parentActive, bool parentDying,
                                       std::vector<Component*>& changed) {
  const bool active = m_isSelfActive && parentActive, dying = m_isDestroyPending || parentDying;
  if (active == m_isActiveInScene && dying == m_isDying) return;
  m_isActiveInScene = active;
  m_isDying = dying;
  for (Component* component : m_components) {
    auto& flags = component->m_flags;
    flags = static_cast<std::uint8_t>(dying ? flags | Component::kDying : flags & ~Component::kDying);
    changed.push_back(component);
  }
  for (SceneObject* child : m_children) child->UpdateInheritedFlags(active, dying, changed);
}

/// Updates whether this object and everything below it are active or being destroyed. Then calls the
/// components' hooks, parents before children and siblings in order. Hooks may change the tree. The pointers
/// in `changed` stay valid, because Destroy doesn't free memory at once.
void SceneObject::UpdateActiveState() {
  std::vector<Component*> changed;
  UpdateInheritedFlags(m_isRoot || (m_parent && m_parent->m_isActiveInScene), m_parent && m_parent->m_isDying,
                       changed);
  for (Component* component : changed)
    if (!component->m_object->m_isActiveInScene) component->StopRoutines();
  for (Component* component : changed) component->EnsureCreated();
  for (Component* component : changed) component->UpdateEnabledState();
}

void SceneObject::CollectComponents(std::vector<Component*>& all) const {
  all.insert(all.end(), m_components.begin(), m_components.end());
  for (SceneObject* child : m_children) child->CollectComponents(all);
}

// ---- Position and size

/// Returns the position of a rectangle's anchors, relative to its parent's pivot. For anchors at that pivot,
/// it is exactly 0, without rounding errors that depend on the size of the window.
static Vec2 AnchorPosition(const Rect& rect, Vec2 parentSize, Vec2 parentPivot) {
  return parentSize * (rect.anchorMin + (rect.anchorMax - rect.anchorMin) * rect.pivot - parentPivot);
}

Vec2 SceneObject::LocalPosition() const {
  if (!m_rect) return m_position;
  if (!m_parent || !m_parent->m_rect) return m_rect->position;
  return AnchorPosition(*m_rect, m_parent->Size(), m_parent->m_rect->pivot) + m_rect->position;
}

void SceneObject::SetLocalPosition(Vec2 position) {
  if (!m_rect) {
    m_position = position;
  } else if (!m_parent || !m_parent->m_rect) {
    m_rect->position = position;
  } else {
    m_rect->position = position - AnchorPosition(*m_rect, m_parent->Size(), m_parent->m_rect->pivot);
  }
}

void SceneObject::SetWorldPosition(Vec2 position) {
  SetLocalPosition(m_parent ? m_parent->ToWorld().Inverse() * position : position);
}

Affine SceneObject::ToWorld() const {
  return m_parent ? m_parent->ToWorld() * LocalTransform() : LocalTransform();
}

Rect& SceneObject::GetOrAddRect() {
  if (!m_rect) {
    m_rect = std::make_unique<Rect>();
    m_rect->position = m_position;
  }
  return *m_rect;
}

Vec2 SceneObject::Size() const {
  if (!m_rect) return {};
  // The parent's size matters only if the object stretches with it.
  const bool stretches = m_rect->anchorMin != m_rect->anchorMax;
  return m_rect->SizeIn(stretches && m_parent ? m_parent->Size() : Vec2{});
}

void SceneObject::SetSize(Vec2 size) {
  Rect& rect = GetOrAddRect();
  rect.sizeDelta += size - Size();
}

Box SceneObject::LocalBox() const {
  const Vec2 size = Size(), pivot = m_rect ? m_rect->pivot : Vec2{};
  return {-size.x * pivot.x, -size.y * pivot.y, size.x, size.y};
}

// ---- Components

void SceneObject::Attach(Component* component, std::uint8_t hooks) {
  component->m_object = this;
  component->m_hooks = hooks;
  m_components.push_back(component);
  if (m_isDying) component->m_flags |= Component::kDying;
  component->EnsureCreated();
  component->UpdateEnabledState();
}

Component& SceneObject::Add(const ComponentType& type) {
  Component* component = type.make();
  component->m_type = &type;
  Attach(component, type.hooks);
  return *component;
}

}  // namespace Engine
