#include "engine/stage.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/log.h"
#include "engine/templates.h"
#include "engine/world.h"

namespace Engine {

static Stage& CurrentStage() { return World::Current().GetStage(); }

Stage::Stage() : m_root(std::make_unique<SceneObject>("")) {
  m_root->m_isRoot = m_root->m_active = true;
  m_activeScene = new SceneObject("");
  m_activeScene->m_parent = m_root.get();
  m_activeScene->m_active = true;
  m_root->m_children.push_back(m_activeScene);
}
Stage::~Stage() = default;

// ---- Components and their calls

Component::~Component() = default;

bool Component::IsActiveAndEnabled() const {
  return Enabled() && m_object && m_object->m_active && !(m_flags & kDying);
}

void Component::SetEnabled(bool enabled) {
  m_flags = static_cast<std::uint8_t>(enabled ? m_flags | kEnabled : m_flags & ~kEnabled);
  Refresh();
}

void Component::Create() {
  if ((m_flags & (kCreated | kDying)) || !m_object->m_active) return;
  m_flags |= kCreated;
  Stage& stage = CurrentStage();
  for (std::size_t hook = 0; hook < kHooks; ++hook)
    if (m_hooks >> hook & 1) stage.m_new[hook].push_back(this);
  Guard("OnCreated", [&] { OnCreated(); });
}

void Component::Refresh() {
  const bool on = (m_flags & kCreated) && (m_flags & kEnabled) && m_object->m_active;
  if (on == bool(m_flags & kOn) || (on && (m_flags & kDying))) return;
  m_flags ^= kOn;
  if (on && !(m_flags & (kStarted | kQueued))) {
    m_flags |= kQueued;
    CurrentStage().m_toStart.push_back(this);
  }
  Guard(on ? "OnEnabled" : "OnDisabled", [&] { on ? OnEnabled() : OnDisabled(); });
}

void Stage::StartNew() {
  for (Component* component : std::exchange(m_toStart, {})) {
    component->m_flags &= static_cast<std::uint8_t>(~Component::kQueued);
    constexpr auto kMask = Component::kOn | Component::kDying | Component::kStarted;
    if ((component->m_flags & kMask) != Component::kOn) continue;
    component->m_flags |= Component::kStarted;
    Guard("OnStarted", [&] { component->OnStarted(); });
  }
}

/// Merges the new components into the list, which is sorted by m_place. Existing components with the same
/// place stay in front of them.
void Stage::MergeNew(std::size_t hook) {
  auto &list = m_lists[hook], &fresh = m_new[hook];
  if (fresh.empty()) return;
  const auto middle = std::ssize(list);
  list.insert(list.end(), fresh.begin(), fresh.end());
  fresh.clear();
  const auto earlier = [](Component* a, Component* b) { return a->m_frameOrder < b->m_frameOrder; };
  std::stable_sort(list.begin() + middle, list.end(), earlier);
  std::inplace_merge(list.begin(), list.begin() + middle, list.end(), earlier);
}

void Stage::Call(Hook hook) {
  static constexpr void (Component::*kCalls[])() = {&Component::OnFixedStep, &Component::OnFrame,
                                                    &Component::OnAnimate, &Component::OnLateFrame};
  const auto index = static_cast<std::size_t>(hook);
  MergeNew(index);
  constexpr auto kRuns = Component::kOn | Component::kStarted;
  for (std::size_t i = 0; i < m_lists[index].size(); ++i) {
    Component* component = m_lists[index][i];
    if ((component->m_flags & (kRuns | Component::kDying)) != kRuns) continue;
    Guard("frame call", [&] { (component->*kCalls[index])(); });
  }
}

template <class F>
void Stage::ForEveryEnabled(F&& tell) {
  std::vector<Component*> all;
  m_root->Collect(all);
  for (Component* component : all)
    if (component->m_flags & Component::kOn) Guard("application event", [&] { tell(*component); });
}
void Stage::TellPaused(bool paused) {
  ForEveryEnabled([=](Component& component) { component.OnPaused(paused); });
}
void Stage::TellFocus(bool focus) {
  ForEveryEnabled([=](Component& component) { component.OnFocus(focus); });
}
void Stage::TellQuit() {
  ForEveryEnabled([](Component& component) { component.OnQuit(); });
}

// ---- Delayed calls

void CallAfter(const Referable* owner, float seconds, std::function<void()> call) {
  CurrentStage().m_delayed.push_back(
      {World::Current().GetClock().GameTime() + seconds, owner, std::move(call)});
}
void CallAfterFrame(const Referable* owner, std::function<void()> call) {
  CurrentStage().m_afterFrame.push_back({0, owner, std::move(call)});
}

void Stage::RunDelayedCalls() {
  const double now = World::Current().GetClock().GameTime();
  const auto due =
      std::stable_partition(m_delayed.begin(), m_delayed.end(), [=](auto& c) { return c.due > now; });
  std::vector<DelayedCall> round(std::make_move_iterator(due), std::make_move_iterator(m_delayed.end()));
  m_delayed.erase(due, m_delayed.end());
  std::stable_sort(round.begin(), round.end(), [](auto& a, auto& b) { return a.due < b.due; });
  for (const DelayedCall& delayed : round)
    if (delayed.owner) Guard("delayed call", delayed.call);
}
void Stage::RunCallsAfterFrame() {
  for (const DelayedCall& delayed : std::exchange(m_afterFrame, {}))
    if (delayed.owner) Guard("call after the frame", delayed.call);
}

// ---- Destruction

void Destroy(SceneObject* object) {
  if (!object || object->m_doomed || object->m_isRoot) return;
  object->m_doomed = true;
  CurrentStage().m_doomed.emplace_back(object);
  std::vector<Component*> changed;
  object->Mark(object->m_active, true, changed);  // stops its frame calls; the object can still be read
}
void Destroy(Component* component) {
  if (!component || (component->m_flags & Component::kDying)) return;
  component->m_flags |= Component::kDying;
  CurrentStage().m_doomed.emplace_back(component);
}

void Stage::FinishComponent(Component* component) {
  component->StopRoutines();
  if (component->m_flags & Component::kDestroyed) return;
  component->m_flags |= Component::kDestroyed;
  if (component->m_flags & Component::kCreated) Guard("OnDestroyed", [&] { component->OnDestroyed(); });
  m_dead.push_back(component);
}

void Stage::DestroyTree(SceneObject& tree) {
  tree.SetActive(false);  // stops routines, then calls OnDisabled
  std::vector<Component*> all;
  // Repeats, because OnDestroyed may add components to the tree
  for (std::size_t before = m_dead.size();; before = m_dead.size()) {
    all.clear();
    tree.Collect(all);
    for (Component* component : all)  // a hook may move parts out of the dying tree
      if (component->m_flags & Component::kDying) FinishComponent(component);
    if (m_dead.size() == before) break;
  }
  if (SceneObject* parent = std::exchange(tree.m_parent, nullptr)) std::erase(parent->m_children, &tree);
  for (Component* component : all) {
    component->Retire();
    component->m_object->Retire();
  }
  tree.Retire();
}

void Stage::DestroyDoomed() {
  if (m_doomed.empty()) return;
  std::vector<SceneObject*> trees;
  std::vector<Component*> alone;
  for (std::size_t i = 0; i < m_doomed.size(); ++i) {  // OnDestroyed may add to m_doomed
    Referable* target = m_doomed[i].Get();
    if (auto* component = dynamic_cast<Component*>(target)) {
      component->SetEnabled(false);
      FinishComponent(component);
      std::erase(component->m_object->m_components, component);
      component->Retire();
      alone.push_back(component);
    } else if (target) {
      auto* tree = static_cast<SceneObject*>(target);
      DestroyTree(*tree);
      trees.push_back(tree);
    }
  }
  m_doomed.clear();
  const auto isDead = [](Component* component) { return (component->m_flags & Component::kDestroyed) != 0; };
  for (auto* lists : {&m_lists, &m_new})
    for (auto& list : *lists) std::erase_if(list, isDead);
  std::erase_if(m_toStart, isDead);
  m_dead.clear();
  for (Component* component : alone) delete component;
  for (SceneObject* tree : trees) delete tree;
}

void Stage::Clear() {
  // Repeats, because OnDestroyed may create objects
  for (int round = 0; round < 10 && !m_root->m_children.empty(); ++round) {
    for (SceneObject* child : std::vector(m_root->m_children)) Destroy(child);
    DestroyDoomed();
    m_activeScene = m_root.get();
  }
}

// ---- Scenes

void Stage::LoadScene(std::string_view name) { LoadSceneInBackground(name)->progress = 0.9f; }

std::shared_ptr<SceneLoad> Stage::LoadSceneInBackground(std::string_view name, bool allowActivation) {
  auto load = std::make_shared<SceneLoad>();
  load->name = name;
  load->allowActivation = allowActivation;
  m_loads.push_back(load);
  return load;
}

/// Changes the scene if a load is ready. All other loads then end, without opening their scenes. A load in
/// the background stays at 0.9 for at least a frame before its scene opens.
void Stage::ChangeScene() {
  std::shared_ptr<SceneLoad> next;
  for (const auto& load : m_loads) {
    if (load->progress >= 0.9f && load->allowActivation) next = load;
    load->progress = 0.9f;
  }
  if (!next) return;
  const std::vector loads = std::exchange(m_loads, {});
  const std::string& name = next->name;
  SceneObject* scene = nullptr;
  Guard("loading scene " + name, [&] { scene = &CopyTemplate("scenes/" + name); });
  if (scene) {
    Destroy(m_activeScene);
    DestroyDoomed();
    scene->name = name;
    m_activeScene = scene;
    scene->MoveTo(m_root.get());
    activeSceneChanged.Raise();
  }
  for (const auto& load : loads) {
    load->progress = 1;
    load->done = true;
  }
}

}  // namespace Engine
