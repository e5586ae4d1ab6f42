#pragma once
#include "engine/motion/animator_data.h"

namespace Engine {

/// A property that an animator changes. Restore() sets it back to its original value, except if it is a text.
///
/// `move` and `turn` are added to the original value, and `scale` multiplies it. All other properties are
/// replaced. If other code changes the property meanwhile, the new value counts as the original one.
class AnimatedProperty {
 public:
  /// Finds the object and the component to change, unless they are known already. Missing ones are ignored.
  void ResolveTarget(const AnimatorData::Property& property, const SceneObject& root);
  void Apply(const AnimatorData::Property& property, const AnimatorData::Track& track, float at);
  void Restore(const AnimatorData::Property& property);

 private:
  using Values = std::array<float, 4>;
  Values Get(const AnimatorData::Property& property) const;
  void Set(const AnimatorData::Property& property, const Values& values);

  Ref<SceneObject> m_object;
  Ref<Component> m_component;
  Values m_originalValues{}, m_lastValues{};
  const std::string* m_lastText = nullptr;
  bool m_isAnimated = false;
};

/// Returns the text of the step that applies at a time. The first step also applies before it begins.
const std::string& StepTextAt(const AnimatorData::Track& track, float at);

}  // namespace Engine
