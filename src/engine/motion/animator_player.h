#pragma once
#include <memory>

#include "engine/motion/animated_property.h"
#include "engine/motion/animator_data.h"

namespace Engine {

/// Where one animator stands in its controller. What becomes due on the way is collected, so that whoever
/// is called sees everything in its place.
class AnimatorPlayer {
 public:
  using Actions = std::vector<const AnimatorAction*>;

  explicit AnimatorPlayer(std::shared_ptr<const AnimatorData> controller);

  // ---- Parameters: unknown ones are ignored, and 0
  /// Whether that changes anything.
  bool Set(std::string_view name, AnimatorData::Kind kind, double value);
  double Get(std::string_view name, AnimatorData::Kind kind) const;

  // ---- States
  const AnimatorData::State& StateOf(std::size_t layer) const {
    return data->layers[layer].states[m_layers[layer].state];
  }
  float ShareOf(std::size_t layer) const;
  void Play(std::size_t layer, std::size_t state, float share, Actions& due);

  /// At an activation: in the first states, unless it has only been disabled or was told to play already.
  void Begin();
  /// At a deactivation.
  void End();

  /// Lets time pass, through as many rounds and states as it takes; only once in a frame.
  void Advance(std::size_t layer, float seconds, Actions& due);
  /// Brings everything that the clips move to where it belongs now.
  void Write(const SceneObject& root);
  /// Brings it back to where it was without them.
  void Restore();

  const std::shared_ptr<const AnimatorData> data;
  bool isBehind = false;  // it was enabled or told something since it was last advanced

 private:
  struct Layer {
    std::size_t state = 0;
    float time = 0;  // within the clip
    int rounds = 0;  // of a repeated clip
    std::size_t nextAction = 0;
    double seenAt = 0;       // in game time: until then it has come
    bool isResting = false;  // at the clip's end, and everything is written
  };
  void Enter(std::size_t layer, std::size_t state, float share);
  bool Holds(const AnimatorData::Condition& condition) const;
  bool IsTrigger(const AnimatorData::Condition& condition) const;
  const AnimatorData::Transition* NextOf(std::size_t layer, bool isAtEnd) const;
  bool Leave(std::size_t layer, bool isAtEnd, Actions& due);
  void Collect(std::size_t layer, Actions& due);
  void WriteParameters(std::size_t layer);

  std::vector<double> m_values;  // of the parameters
  std::vector<Layer> m_layers;
  std::vector<AnimatedProperty> m_properties;
  bool m_isOn = false, m_hasChanged = false;
};

/// A phase of the frame: animators that have come, or were told something, since all were advanced show it in
/// this frame already.
void LetAnimatorsCatchUp();

}  // namespace Engine
