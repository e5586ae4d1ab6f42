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

/// What an animator does: a file in assets/templates/animations, given by its name.
struct AnimatorController {
  std::shared_ptr<const AnimatorData> data;
  /// Throws with file, line and cause when the file is missing or broken.
  static AnimatorController FromText(std::string_view name);
};
/// A controller without a file, for tests.
void AddController(std::string_view name, std::string xml);

/// Moves its object and those below by the clips of its controller, and calls its object's components.
///
/// Unknown parameters and states are ignored. On an inactive object triggers are dropped, bools and numbers
/// kept; each activation begins at the first state. A disabled animator pauses.
class Animator : public Component {
 public:
  Animator();
  ~Animator() override;
  float speed = 1;

  void SetController(std::string_view name);

  // ---- Parameters: one name may stand for one of each kind
  void SetTrigger(std::string_view name);  // stays set until a transition uses it
  void ResetTrigger(std::string_view name);
  void SetBool(std::string_view name, bool value);
  void SetFloat(std::string_view name, float value);
  bool GetBool(std::string_view name) const;  // false, 0 where there is none
  float GetFloat(std::string_view name) const;

  // ---- States
  bool HasState(std::string_view name, int layer = 0) const;
  /// Goes there at once, to a share of the state's length.
  void Play(std::string_view state, int layer = 0, float share = 0);
  std::string_view CurrentState(int layer = 0) const;  // empty without one
  float CurrentShare(int layer = 0) const;             // 1 at the end; repeated clips count on
  /// Whether some clip calls this operation: what waits for it would wait for ever otherwise.
  bool Calls(std::string_view operation) const;

  void OnEnabled() override;
  void OnAnimate() override;
  void OnDisabled() override;

 private:
  AnimatorPlayer* GetPlayer() const;
  void Run(const std::vector<const AnimatorAction*>& due);
  void Call(const std::string& operation, const std::string& argument);
  mutable std::shared_ptr<AnimatorPlayer> m_player;  // made at the first use
  bool m_hasWarned = false;

  AnimatorController controller;  // named as in templates
  COMPONENT(Animator, Component, controller, speed)
};

}  // namespace Engine
