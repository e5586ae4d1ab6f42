#include "engine/stage.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/templates.h"
#include "engine/world.h"

namespace Engine {

static Stage& CurrentStage() { return World::Current().GetStage(); }

Stage::Stage() : m_root(std::make_unique<SceneObject>("")) {
  m_root->m_isRoot = m_root->m_isActiveInScene = true;
  m_activeScene = new SceneObject("");
  m_activeScene->m_parent = m_root.get();
  m_activeScene->m_isActiveInScene = true;
  m_root->m_children.push_back(m_activeScene);
}
Stage::~Stage() = default;

// ---- Components and their calls

Component::~Component() = default;

bool Component::IsActiveAndEnabled() const {
  return IsEnabled() && m_object && m_object->m_isActiveInScene && !(m_flags & kDying);
}

void Component::SetEnabled(bool enabled) {
  m_flags = static_cast<std::uint8_t>(enabled ? m_flags | kEnabled : m_flags & ~kEnabled);
  UpdateEnabledState();
}

void Component::EnsureCreated() {
  if ((m_flags & (kCreated | kDying)) || !m_object->m_isActiveInScene) return;
  m_flags |= kCreated;
  Stage& stage = CurrentStage();
  for (std::size_t hook = 0; hook < kHookCount; ++hook)
    if (m_hooks >> hook & 1) stage.m_componentsByHook[hook].push_back(this);
  CatchAndLog("OnCreated", [&] { OnCreated(); });
}

void Component::UpdateEnabledState() {
  const bool on = (m_flags & kCreated) && (m_flags & kEnabled) && m_object->m_isActiveInScene;
  if (on == bool(m_flags & kActiveAndEnabled) || (on && (m_flags & kDying))) return;
  m_flags ^= kActiveAndEnabled;
  if (on && !(m_flags & (kStarted | kStartQueued))) {
    m_flags |= kStartQueued;
    CurrentStage().m_componentsToStart.push_back(this);
  }
  CatchAndLog(on ? "OnEnabled" : "OnDisabled", [&] { on ? OnEnabled() : OnDisabled(); });
}

void Stage::StartNewComponents() {
  for (Component* component : std::exchange(m_componentsToStart, {})) {
    component->m_flags &= static_cast<std::uint8_t>(~Component::kStartQueued);
    constexpr auto kCheckedFlags = Component::kActiveAndEnabled | Component::kDying | Component::kStarted;
    if ((component->m_flags & kCheckedFlags) != Component::kActiveAndEnabled) continue;
    component->m_flags |= Component::kStarted;
    CatchAndLog("OnStarted", [&] { component->OnStarted(); });
  }
}

void Stage::CallHook(Hook hook) {
  static constexpr void (Component::* kHookMethods[])() = {&Component::OnFixedStep, &Component::OnFrame,
                                                           &Component::OnAnimate, &Component::OnLateFrame};
  const auto index = static_cast<std::size_t>(hook);
  constexpr auto kActiveAndStarted = Component::kActiveAndEnabled | Component::kStarted;
  for (std::size_t i = 0; i < m_componentsByHook[index].size(); ++i) {
    Component* component = m_componentsByHook[index][i];
    if ((component->m_flags & (kActiveAndStarted | Component::kDying)) != kActiveAndStarted) continue;
    CatchAndLog("frame call", [&] { (component->*kHookMethods[index])(); });
  }
}

template <class F>
void Stage::ForEachEnabledComponent(F&& call) {
  std::vector<Component*> all;
  m_root->CollectComponents(all);
  for (Component* component : all)
    if (component->m_flags & Component::kActiveAndEnabled)
      CatchAndLog("application event", [&] { call(*component); });
}
void Stage::NotifyPauseChanged(bool paused) {
  ForEachEnabledComponent([=](Component& component) { component.OnPauseChanged(paused); });
}
void Stage::NotifyFocusChanged(bool focus) {
  ForEachEnabledComponent([=](Component& component) { component.OnFocusChanged(focus); });
}
void Stage::NotifyQuit() {
  ForEachEnabledComponent([](Component& component) { component.OnQuit(); });
}

// ---- Delayed calls

void CallAfter(const Referable* owner, float seconds, std::function<void()> call) {
  CurrentStage().m_delayedCalls.push_back(
      {World::Current().GetClock().GameTime() + seconds, owner, std::move(call)});
}
void CallAfterFrame(const Referable* owner, std::function<void()> call) {
  CurrentStage().m_callsAfterFrame.push_back({0, owner, std::move(call)});
}

void Stage::RunDelayedCalls() {
  const double now = World::Current().GetClock().GameTime();
  const auto firstDue = std::stable_partition(m_delayedCalls.begin(), m_delayedCalls.end(),
                                              [=](auto& c) { return c.dueAt > now; });
  std::vector<DelayedCall> dueCalls(std::make_move_iterator(firstDue),
                                    std::make_move_iterator(m_delayedCalls.end()));
  m_delayedCalls.erase(firstDue, m_delayedCalls.end());
  std::stable_sort(dueCalls.begin(), dueCalls.end(), [](auto& a, auto& b) { return a.dueAt < b.dueAt; });
  for (const DelayedCall& delayed : dueCalls)
    if (delayed.owner) CatchAndLog("delayed call", delayed.call);
}
void Stage::RunCallsAfterFrame() {
  for (const DelayedCall& delayed : std::exchange(m_callsAfterFrame, {}))
    if (delayed.owner) CatchAndLog("call after the frame", delayed.call);
}

// ---- Destruction

void Destroy(SceneObject* object) {
  if (!object || object->m_isDestroyPending || object->m_isRoot) return;
  object->m_isDestroyPending = true;
  CurrentStage().m_toDestroy.emplace_back(object);
  std::vector<Component*> changed;
  // Stops its frame calls; the object can still be read.
  object->UpdateInheritedFlags(object->m_isActiveInScene, true, changed);
}
void Destroy(Component* component) {
  if (!component || (component->m_flags & Component::kDying)) return;
  component->m_flags |= Component::kDying;
  CurrentStage().m_toDestroy.emplace_back(component);
}

void Stage::DestroyComponent(Component* component) {
  component->StopRoutines();
  if (component->m_flags & Component::kDestroyed) return;
  component->m_flags |= Component::kDestroyed;
  if (component->m_flags & Component::kCreated) CatchAndLog("OnDestroyed", [&] { component->OnDestroyed(); });
  m_componentsToFree.push_back(component);
}

void Stage::DestroyTree(SceneObject& tree) {
  tree.SetActive(false);  // stops routines, then calls OnDisabled
  std::vector<Component*> all;
  // Repeats, because OnDestroyed may add components to the tree
  for (std::size_t before = m_componentsToFree.size();; before = m_componentsToFree.size()) {
    all.clear();
    tree.CollectComponents(all);
    for (Component* component : all)  // a hook may move parts out of the dying tree
      if (component->m_flags & Component::kDying) DestroyComponent(component);
    if (m_componentsToFree.size() == before) break;
  }
  if (SceneObject* parent = std::exchange(tree.m_parent, nullptr)) std::erase(parent->m_children, &tree);
  for (Component* component : all) {
    component->InvalidateRefs();
    component->m_object->InvalidateRefs();
  }
  tree.InvalidateRefs();
}

void Stage::DestroyPending() {
  if (m_toDestroy.empty()) return;
  std::vector<SceneObject*> trees;
  std::vector<Component*> singleComponents;
  for (std::size_t i = 0; i < m_toDestroy.size(); ++i) {  // OnDestroyed may add to m_toDestroy
    Referable* target = m_toDestroy[i].Get();
    if (auto* component = dynamic_cast<Component*>(target)) {
      component->SetEnabled(false);
      DestroyComponent(component);
      std::erase(component->m_object->m_components, component);
      component->InvalidateRefs();
      singleComponents.push_back(component);
    } else if (target) {
      auto* tree = static_cast<SceneObject*>(target);
      DestroyTree(*tree);
      trees.push_back(tree);
    }
  }
  m_toDestroy.clear();
  const auto isDestroyed = [](Component* component) {
    return (component->m_flags & Component::kDestroyed) != 0;
  };
  for (auto& list : m_componentsByHook) std::erase_if(list, isDestroyed);
  std::erase_if(m_componentsToStart, isDestroyed);
  m_componentsToFree.clear();
  for (Component* component : singleComponents) delete component;
  for (SceneObject* tree : trees) delete tree;
}

void Stage::Clear() {
  // Repeats, because OnDestroyed may create objects
  for (int round = 0; round < 10 && !m_root->m_children.empty(); ++round) {
    for (SceneObject* child : std::vector(m_root->m_children)) Destroy(child);
    DestroyPending();
    m_activeScene = m_root.get();
  }
}

// ---- Scenes

void Stage::LoadScene(std::string_view name) { LoadSceneInBackground(name)->progress = 0.9f; }

std::shared_ptr<SceneLoad> Stage::LoadSceneInBackground(std::string_view name, bool canOpen) {
  auto load = std::make_shared<SceneLoad>();
  load->name = name;
  load->canOpen = canOpen;
  m_sceneLoads.push_back(load);
  return load;
}

/// Changes the scene if a load is ready. All other loads then end, without opening their scenes. A load in
/// the background stays at 0.9 for at least a frame before its scene opens.
void Stage::OpenLoadedScene() {
  std::shared_ptr<SceneLoad> next;
  for (const auto& load : m_sceneLoads) {
    if (load->progress >= 0.9f && load->canOpen) next = load;
    load->progress = 0.9f;
  }
  if (!next) return;
  const std::vector loads = std::exchange(m_sceneLoads, {});
  const std::string& name = next->name;
  SceneObject* scene = nullptr;
  CatchAndLog("loading scene " + name, [&] { scene = &CopyTemplate("scenes/" + name); });
  if (scene) {
    Destroy(m_activeScene);
    DestroyPending();
    scene->name = name;
    m_activeScene = scene;
    scene->AppendTo(m_root.get());
    activeSceneChanged.Raise();
  }
  for (const auto& load : loads) {
    load->progress = 1;
    load->done = true;
  }
}

}  // namespace Engine
