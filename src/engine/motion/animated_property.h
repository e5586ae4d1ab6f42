#pragma once
#include "engine/motion/animator_data.h"

namespace Engine {

/// One thing that an animator moves. It remembers how that was at rest, and brings it back.
///
/// `move` and `turn` are added to the object's own place, `scale` multiplies its own; all else is replaced.
/// Whatever the code sets in the meantime counts as the new rest.
class AnimatedProperty {
 public:
  /// Looks for what it moves, unless it still has it. Missing things are ignored.
  void Find(const AnimatorData::Property& property, const SceneObject& root);
  void Write(const AnimatorData::Property& property, const AnimatorData::Track& track, float at);
  void Restore(const AnimatorData::Property& property);

 private:
  using Values = std::array<float, 4>;
  Values Get(const AnimatorData::Property& property) const;
  void Set(const AnimatorData::Property& property, const Values& values);

  Ref<SceneObject> m_object;
  Ref<Component> m_component;
  Values m_rest{}, m_written{};
  const std::string* m_text = nullptr;
  bool m_isDriven = false;
};

/// The step that counts at a moment; the first one before it begins.
const std::string& StepAt(const AnimatorData::Track& track, float at);

}  // namespace Engine
