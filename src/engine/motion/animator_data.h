#pragma once
#include <array>
#include <string>
#include <string_view>
#include <vector>

#include "engine/component_type.h"
#include "engine/motion/curve.h"

namespace Engine {

/// Something that a clip does at a certain time, or when its state is left.
struct AnimatorAction {
  enum class Kind { Call, Deactivate, Destroy };
  Kind kind;
  float at;  // in seconds
  std::string operation, argument;
};

/// The content of a valid controller file. Any number of animators can share it.
struct AnimatorData {
  enum class ParameterKind { Trigger, Bool, Float };
  struct Parameter {
    std::string name;
    ParameterKind kind;
    double value;  // initial value
  };

  /// Something that clips change. Several clips can change the same property.
  struct Property {
    enum class Target { Move, Scale, Turn, Active, Parameter, Numbers, Flag, Text };
    Target target = Target::Move;
    std::string path;  // relative to the animator's object; empty: the object itself
    const ComponentType* type = nullptr;
    const Field* field = nullptr;
    std::size_t parameter = 0;
    std::size_t firstNumberIndex = 0, numberCount = 1;  // range of numbers in the field
    friend bool operator==(const Property&, const Property&) = default;
  };
  struct Track {
    struct Step {
      float at;
      std::string text;  // "true" or "false" for a flag
    };
    std::size_t property = 0;
    float end = 0;                // time of the last key
    std::array<Curve, 4> curves;  // one curve for each number, for values that change smoothly
    std::vector<Step> steps;      // for flags and texts
  };

  using Action = AnimatorAction;

  struct Condition {
    std::size_t parameter;
    char comparison;  // =, <, > or ! (not equal)
    double value;
  };
  struct Transition {
    std::size_t targetState;  // a state of the same layer
    std::vector<Condition> conditions;
    bool waitsForClipEnd;
  };

  struct State {
    std::string name;
    float length = 0, speed = 1;
    std::size_t speedParameter = kNone;
    bool repeats = false;
    std::vector<Track> tracks;
    std::vector<Action> actions, leaveActions;  // `actions` is sorted by time
    std::vector<Transition> transitions;
  };
  struct Layer {
    std::vector<State> states;
    std::vector<Transition> anyStateTransitions;
  };

  static constexpr std::size_t kNone = static_cast<std::size_t>(-1);
  std::size_t FindParameter(std::string_view name, ParameterKind kind) const {
    for (std::size_t i = 0; i < parameters.size(); ++i)
      if (parameters[i].kind == kind && parameters[i].name == name) return i;
    return kNone;
  }
  std::size_t FindState(std::size_t layer, std::string_view name) const {
    if (layer < layers.size())
      for (std::size_t i = 0; i < layers[layer].states.size(); ++i)
        if (layers[layer].states[i].name == name) return i;
    return kNone;
  }

  std::vector<Parameter> parameters;
  std::vector<Property> properties;
  std::vector<Layer> layers;
};

}  // namespace Engine
