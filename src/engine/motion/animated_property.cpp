/*
 * Writes the values of a clip's tracks into one property of an object or component, and takes them
 * back later. ResolveTarget() has to find the target first. Apply() then evaluates a track,
 * combines the result with the original value and stores it, and Restore() puts the original back.
 * Get() and Set() convert between the kinds of property and a common array of four floats, so that
 * the code around them can treat most kinds alike.
 */
#include "engine/motion/animated_property.h"

#include <cstring>

namespace Engine {

using Target = AnimatorData::Property::Target;

const std::string& StepTextAt(const AnimatorData::Track& track, float at) {
  std::size_t i = track.steps.size() - 1;
  while (i > 0 && track.steps[i].at > at) --i;
  return track.steps[i].text;
}

void AnimatedProperty::ResolveTarget(const AnimatorData::Property& property, const SceneObject& root) {
  // If the object or a needed component is null, both are looked up again, and the saved state of
  // the old target is dropped.
  if (m_object && (m_component || !property.type)) return;
  m_isAnimated = false;
  m_lastText = nullptr;
  m_object = property.path.empty() ? const_cast<SceneObject*>(&root) : root.Find(property.path);
  if (!m_object || !property.type) return;
  for (Component* component : m_object->Components())
    if (ComponentType::Of(*component) == property.type) {
      m_component = component;
      return;
    }
}

AnimatedProperty::Values AnimatedProperty::Get(const AnimatorData::Property& property) const {
  const auto pair = [](Vec2 v) { return Values{v.x, v.y}; };
  switch (property.target) {
    case Target::Move:
      return pair(m_object->HasRect() ? m_object->GetOrAddRect().position : m_object->LocalPosition());
    case Target::Scale:
      return pair(m_object->scale);
    case Target::Turn:
      return {m_object->rotation};
    case Target::Active:
      return {m_object->IsSelfActive() ? 1.0f : 0.0f};
    case Target::Flag:
      return {*static_cast<bool*>(property.field->addressIn(*m_component)) ? 1.0f : 0.0f};
    case Target::Numbers: {
      Values values{};
      const auto* from = static_cast<const std::byte*>(property.field->addressIn(*m_component));
      // With firstNumberIndex 1 and numberCount 2, this reads the second and third float of the
      // field. The unused entries stay 0, so that whole arrays can be compared.
      std::memcpy(values.data(), from + property.firstNumberIndex * sizeof(float),
                  property.numberCount * sizeof(float));
      return values;
    }
    case Target::Parameter:
    case Target::Text:
      break;
  }
  return {};
}

void AnimatedProperty::Set(const AnimatorData::Property& property, const Values& values) {
  const Vec2 pair{values[0], values[1]};
  switch (property.target) {
    case Target::Move:
      if (m_object->HasRect()) {
        m_object->GetOrAddRect().position = pair;
      } else {
        m_object->SetLocalPosition(pair);
      }
      break;
    case Target::Scale:
      m_object->scale = pair;
      break;
    case Target::Turn:
      m_object->rotation = values[0];
      break;
    case Target::Active:
      m_object->SetActive(values[0] != 0);
      break;
    case Target::Flag:
      *static_cast<bool*>(property.field->addressIn(*m_component)) = values[0] != 0;
      break;
    case Target::Numbers: {
      auto* to = static_cast<std::byte*>(property.field->addressIn(*m_component));
      std::memcpy(to + property.firstNumberIndex * sizeof(float), values.data(),
                  property.numberCount * sizeof(float));
      break;
    }
    case Target::Parameter:
    case Target::Text:
      break;
  }
}

void AnimatedProperty::Apply(const AnimatorData::Property& property, const AnimatorData::Track& track,
                             float at) {
  if (property.target == Target::Parameter || !m_object || (property.type && !m_component)) return;
  if (property.target == Target::Text) {
    const std::string& text = StepTextAt(track, at);
    // Compares addresses, not characters. The text is written only when another step begins, so a
    // text set by other code stays until then.
    if (&text != m_lastText) property.field->functions->read(property.field->addressIn(*m_component), text);
    m_lastText = &text;
    return;
  }
  // If the property no longer holds what the last call wrote, its present value becomes the new
  // base. Example: 10 plus a curve value of 5 writes 15. If other code then sets 20, the next call
  // adds to 20.
  if (!m_isAnimated || Get(property) != m_lastValues) m_originalValues = Get(property);
  m_isAnimated = true;
  Values values{};
  if (track.steps.empty()) {
    for (std::size_t i = 0; i < property.numberCount; ++i) values[i] = track.curves[i](at);
  } else {
    // Only flags get here with steps, because texts have returned above.
    values[0] = StepTextAt(track, at) == "true" ? 1 : 0;
  }
  for (std::size_t i = 0; i < property.numberCount; ++i) {
    if (property.target == Target::Move || property.target == Target::Turn) values[i] += m_originalValues[i];
    if (property.target == Target::Scale) values[i] *= m_originalValues[i];
  }
  m_lastValues = values;
  Set(property, values);
}

void AnimatedProperty::Restore(const AnimatorData::Property& property) {
  m_lastText = nullptr;
  if (!std::exchange(m_isAnimated, false) || !m_object || (property.type && !m_component)) return;
  // A value that other code has written since the last Apply() is left alone.
  if (Get(property) == m_lastValues) Set(property, m_originalValues);
}

}  // namespace Engine
