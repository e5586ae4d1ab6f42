#pragma once
#include <memory>

#include "engine/motion/animated_property.h"
#include "engine/motion/animator_data.h"

namespace Engine {

/// The current state of one animator. Actions that are due are collected first and run later. By then, the
/// animated objects have their new positions.
class AnimatorPlayer {
 public:
  using Actions = std::vector<const AnimatorAction*>;

  explicit AnimatorPlayer(std::shared_ptr<const AnimatorData> controller);

  // ---- Parameters. An unknown parameter can't be set, and its value is 0
  /// Returns whether the value has changed.
  bool SetParameter(std::string_view name, AnimatorData::ParameterKind kind, double value);
  double GetParameter(std::string_view name, AnimatorData::ParameterKind kind) const;

  // ---- Playback
  const AnimatorData::State& StateOf(std::size_t layer) const {
    return data->layers[layer].states[m_layers[layer].state];
  }
  float ProgressOf(std::size_t layer) const;
  void Play(std::size_t layer, std::size_t state, float fraction, Actions& dueActions);

  /// Enters the first state of each layer. Has no effect if it has already been called since the last End().
  /// Play() calls it too.
  void Begin();
  /// Called when the object is deactivated. Resets the triggers, and makes the next Begin() enter the first
  /// states.
  void End();

  /// Advances a layer, if necessary through several repetitions and states. If it is called several times in
  /// a frame, time passes only once.
  void Advance(std::size_t layer, float seconds, Actions& dueActions);
  /// Applies the current values to everything that the clips change.
  void ApplyValues(const SceneObject& root);
  /// Restores the original values of the animated properties, except texts.
  void Restore();

  const std::shared_ptr<const AnimatorData> data;
  bool needsUpdate = false;  // whether UpdateChangedAnimators() should advance this animator

 private:
  struct Layer {
    std::size_t state = 0;
    float time = 0;       // position in the clip, in seconds
    int repetitions = 0;  // finished repetitions of the clip
    std::size_t nextAction = 0;
    double lastAdvancedAt = 0;  // game time when the state was entered or last advanced
    bool isFinished = false;    // the clip has ended, and its last values are applied
  };
  void EnterState(std::size_t layer, std::size_t state, float fraction);
  bool IsMet(const AnimatorData::Condition& condition) const;
  bool IsTrigger(const AnimatorData::Condition& condition) const;
  const AnimatorData::Transition* FindTransition(std::size_t layer, bool isAtEnd) const;
  bool TryLeaveState(std::size_t layer, bool isAtEnd, Actions& dueActions);
  void CollectDueActions(std::size_t layer, Actions& dueActions);
  void AnimateParameters(std::size_t layer);

  std::vector<double> m_parameterValues;
  std::vector<Layer> m_layers;
  std::vector<AnimatedProperty> m_properties;
  bool m_hasBegun = false, m_hasStateChanged = false;
};

/// Advances the animators that were enabled, or whose parameters have changed, since they were last advanced.
/// This frame then already shows the change. Called in each frame.
void UpdateChangedAnimators();

}  // namespace Engine
