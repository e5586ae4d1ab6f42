#pragma once
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/motion/animator.h"

namespace Viza {

/// Stands between an animation and code: the animation calls actions that code has set, and buttons or other
/// animations steer the animator beside it.
class AnimatorPasser : public Component {
 public:
  Event<> onAction;

  /// For `InvokeActions` with this key. The first of equal keys counts.
  void SetAction(std::string key, std::function<void()> action) {
    onActions.emplace_back(std::move(key), std::move(action));
  }

  void SetTrigger(std::string name) { animator->SetTrigger(name); }
  void EnableParameter(std::string name) { animator->SetBool(name, true); }
  void DisableParameter(std::string name) { animator->SetBool(name, false); }
  void InvokeAction() { onAction.Raise(); }
  void InvokeActions(std::string key);

  void OnCreated() override { animator = Object().Get<Animator>(); }

 private:
  Ref<Animator> animator;
  std::vector<std::pair<std::string, std::function<void()>>> onActions;
  COMPONENT(AnimatorPasser, Component, onAction, SetTrigger, EnableParameter, DisableParameter, InvokeAction,
            InvokeActions)
};

}  // namespace Viza
