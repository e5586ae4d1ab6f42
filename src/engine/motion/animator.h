#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/component_type.h"

namespace Engine {

struct AnimatorAction;
struct AnimatorData;
class AnimatorPlayer;

/// Defines what an animator does. Loaded from a file in assets/templates/animations.
struct AnimatorController {
  std::shared_ptr<const AnimatorData> data;
  /// Throws if the file is missing or invalid.
  static AnimatorController FromText(std::string_view name);
};
/// Adds a controller without a file, for tests.
void AddController(std::string_view name, std::string xml);

/// Animates its object and the objects below it with the clips of its controller. Clips can also call
/// operations of the object's components. Unknown parameters and states are ignored. While the object is
/// inactive, triggers are dropped, but bools and floats are kept. When it becomes active again, the animation
/// starts from the beginning. Disabling the animator only pauses it.
class Animator : public Component {
 public:
  Animator();
  ~Animator() override;
  float speed = 1;

  void SetController(std::string_view name);

  // ---- Parameters: those of different kinds can have the same name
  void SetTrigger(std::string_view name);  // reset by the transition that it causes
  void ResetTrigger(std::string_view name);
  void SetBool(std::string_view name, bool value);
  void SetFloat(std::string_view name, float value);
  bool GetBool(std::string_view name) const;  // false if the parameter doesn't exist
  float GetFloat(std::string_view name) const;

  // ---- States
  bool HasState(std::string_view name, int layer = 0) const;
  /// Enters a state immediately, at a fraction of its length.
  void Play(std::string_view state, int layer = 0, float fraction = 0);
  std::string_view CurrentState(int layer = 0) const;  // empty if there is none
  /// Position in the clip, as a fraction of its length. Repeated clips go on counting beyond 1.
  float CurrentProgress(int layer = 0) const;
  /// Whether any clip calls this operation.
  bool CallsOperation(std::string_view operation) const;

  void OnEnabled() override;
  void OnAnimate() override;
  void OnDisabled() override;

 private:
  AnimatorPlayer* GetOrCreatePlayer() const;
  void RunActions(const std::vector<const AnimatorAction*>& dueActions);
  void Call(const std::string& operation, const std::string& argument);
  mutable std::shared_ptr<AnimatorPlayer> m_player;  // created at first use
  bool m_hasWarned = false;

  AnimatorController controller;  // without m_, because templates use this name
  COMPONENT(Animator, Component, controller, speed)
};

}  // namespace Engine
