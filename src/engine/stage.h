#pragma once
#include <array>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/event.h"
#include "engine/scene_object.h"

namespace Engine {

/// The progress of loading a scene. The stage updates it.
struct SceneLoad {
  SceneLoad() = default;
  SceneLoad(const SceneLoad&) = delete;  // a copy would never be updated

  std::string name;
  float progress = 0;
  bool done = false;
  bool canOpen = true;  // while false, progress stops at 0.9 unless another scene opens
  bool IsRunning() const { return !done; }
};

/// The scene tree of a world, with its frame calls, waiting routines and the open scene.
class Stage {
 public:
  Stage();
  ~Stage();

  // Contains the active scene and the objects that outlive it.
  SceneObject& Root() { return *m_root; }
  SceneObject& ActiveScene() { return *m_activeScene; }  // the default parent of new objects

  // The name of the open scene's template in assets/templates/scenes.
  const std::string& SceneName() const { return m_activeScene->name; }
  /// Opens a scene at the end of this frame. If it is open already, it is loaded again.
  void LoadScene(std::string_view name);
  std::shared_ptr<SceneLoad> LoadSceneInBackground(std::string_view name, bool canOpen = true);
  /// Raised when the old scene has been destroyed and the new one is open.
  Event<> activeSceneChanged;

  /// Inform all active and enabled components that the application was paused or resumed, that its focus has
  /// changed, or that it is about to end.
  void NotifyPauseChanged(bool paused);
  void NotifyFocusChanged(bool focus);
  void NotifyQuit();

  /// Ends the program after this frame.
  void Quit() { m_isQuitting = true; }
  bool IsQuitting() const { return m_isQuitting; }

 private:
  friend class World;
  friend class Component;
  friend class SceneObject;
  friend struct RoutineState;
  friend void Destroy(SceneObject*);
  friend void Destroy(Component*);
  friend void CallAfter(const Referable*, float, std::function<void()>);
  friend void CallAfterFrame(const Referable*, std::function<void()>);

  struct DelayedCall {
    double dueAt;  // game time
    Ref<const Referable> owner;
    std::function<void()> call;
  };

  // The phases of a frame, called by World::RunFrame.
  void StartNewComponents();
  void CallHook(Hook hook);
  void RunRoutines(WaitPhase phase);
  void RunDelayedCalls();
  void RunCallsAfterFrame();
  void DestroyPending();
  void OpenLoadedScene();
  void Clear();  // not a phase of a frame: destroys everything when the world ends

  void DestroyComponent(Component* component);
  void DestroyTree(SceneObject& tree);
  template <class F>
  void ForEachEnabledComponent(F&& call);

  bool m_isQuitting = false;
  std::unique_ptr<SceneObject> m_root;
  SceneObject* m_activeScene;
  std::vector<std::shared_ptr<SceneLoad>> m_sceneLoads;
  std::array<std::vector<Component*>, kHookCount> m_componentsByHook;  // in the order of their creation
  std::vector<Component*> m_componentsToStart;
  std::array<std::vector<RoutineHandle>, 3> m_waitingRoutines;
  std::vector<DelayedCall> m_delayedCalls, m_callsAfterFrame;
  std::vector<Ref<Referable>> m_toDestroy;
  std::vector<Component*> m_componentsToFree;  // destroyed, and freed at the end of DestroyPending()
};

}  // namespace Engine
