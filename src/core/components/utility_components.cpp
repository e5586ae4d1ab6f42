#include "core/components/utility_components.h"

#include <algorithm>

#include "engine/clock.h"
#include "engine/world.h"

namespace Viza {

REGISTER_COMPONENT(AllSpriteRenderers);
REGISTER_COMPONENT(ParentScaler);
REGISTER_COMPONENT(RemoveOnExit);
REGISTER_COMPONENT(SetFps);

void AllSpriteRenderers::OnEnabled() {
  m_originalColours.clear();
  for (const auto& renderer : spriteRenderers)
    m_originalColours.push_back(renderer ? renderer->colour : Colour());
}

void AllSpriteRenderers::OnAnimate() {
  for (const auto& renderer : spriteRenderers)
    if (renderer) renderer->colour = color;
}

void AllSpriteRenderers::OnDisabled() {
  for (std::size_t i = 0; i < m_originalColours.size(); ++i)
    if (spriteRenderers[i]) spriteRenderers[i]->colour = m_originalColours[i];
}

void ParentScaler::OnFrame() {
  const float height = Object().Size().y;
  if (height == m_fittedHeight) return;
  m_fittedHeight = height;
  if (height < 0) return;
  const float scale = std::min(std::max(height / contentHeight, minScale), maxScale);
  Object().scale = {scale, scale};
}

void SetFps::OnStarted() { World::Current().GetClock().targetFrameRate = std::max(1, fps); }

}  // namespace Viza
