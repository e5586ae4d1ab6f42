#include "engine/motion/animated_property.h"

#include <cstring>

namespace Engine {

using Of = AnimatorData::Property::Of;

const std::string& StepAt(const AnimatorData::Track& track, float at) {
  std::size_t i = track.steps.size() - 1;
  while (i > 0 && track.steps[i].at > at) --i;
  return track.steps[i].text;
}

void AnimatedProperty::Find(const AnimatorData::Property& property, const SceneObject& root) {
  if (m_object && (m_component || !property.type)) return;
  m_isDriven = false;
  m_text = nullptr;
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
  switch (property.of) {
    case Of::Move:
      return pair(m_object->HasRect() ? m_object->GetRect().position : m_object->LocalPosition());
    case Of::Scale:
      return pair(m_object->scale);
    case Of::Turn:
      return {m_object->rotation};
    case Of::Active:
      return {m_object->OwnActive() ? 1.0f : 0.0f};
    case Of::Flag:
      return {*static_cast<bool*>(property.field->in(*m_component)) ? 1.0f : 0.0f};
    case Of::Numbers: {
      Values values{};
      const auto* from = static_cast<const std::byte*>(property.field->in(*m_component));
      std::memcpy(values.data(), from + property.first * sizeof(float), property.count * sizeof(float));
      return values;
    }
    case Of::Parameter:
    case Of::Text:
      break;
  }
  return {};
}

void AnimatedProperty::Set(const AnimatorData::Property& property, const Values& values) {
  const Vec2 pair{values[0], values[1]};
  switch (property.of) {
    case Of::Move:
      if (m_object->HasRect()) {
        m_object->GetRect().position = pair;
      } else {
        m_object->SetLocalPosition(pair);
      }
      break;
    case Of::Scale:
      m_object->scale = pair;
      break;
    case Of::Turn:
      m_object->rotation = values[0];
      break;
    case Of::Active:
      m_object->SetActive(values[0] != 0);
      break;
    case Of::Flag:
      *static_cast<bool*>(property.field->in(*m_component)) = values[0] != 0;
      break;
    case Of::Numbers: {
      auto* to = static_cast<std::byte*>(property.field->in(*m_component));
      std::memcpy(to + property.first * sizeof(float), values.data(), property.count * sizeof(float));
      break;
    }
    case Of::Parameter:
    case Of::Text:
      break;
  }
}

void AnimatedProperty::Write(const AnimatorData::Property& property, const AnimatorData::Track& track,
                             float at) {
  if (property.of == Of::Parameter || !m_object || (property.type && !m_component)) return;
  if (property.of == Of::Text) {
    const std::string& text = StepAt(track, at);
    if (&text != m_text) property.field->operations->read(property.field->in(*m_component), text);
    m_text = &text;
    return;
  }
  if (!m_isDriven || Get(property) != m_written) m_rest = Get(property);
  m_isDriven = true;
  Values values{};
  if (track.steps.empty()) {
    for (std::size_t i = 0; i < property.count; ++i) values[i] = track.numbers[i](at);
  } else {
    values[0] = StepAt(track, at) == "true" ? 1 : 0;
  }
  for (std::size_t i = 0; i < property.count; ++i) {
    if (property.of == Of::Move || property.of == Of::Turn) values[i] += m_rest[i];
    if (property.of == Of::Scale) values[i] *= m_rest[i];
  }
  m_written = values;
  Set(property, values);
}

void AnimatedProperty::Restore(const AnimatorData::Property& property) {
  m_text = nullptr;
  if (!std::exchange(m_isDriven, false) || !m_object || (property.type && !m_component)) return;
  if (Get(property) == m_written) Set(property, m_rest);
}

}  // namespace Engine
