#include "core/components/adjust_camera.h"

#include <algorithm>

namespace Viza {

REGISTER_COMPONENT(AdjustCamera);

static float CameraSizeFor(Vec2 screen, float originalSize) {
  const float widths = screen.x / 1080, heights = screen.y / 1920;
  return widths < heights ? std::min(heights / widths, 1.3333334f) * 5 : originalSize;
}

void AdjustCamera::OnCreated() {
  m_camera = Object().Get<Camera>();
  if (m_camera) m_originalSize = m_camera->size;
}

void AdjustCamera::OnStarted() {
  if (m_camera) m_camera->size = CameraSizeFor(ScreenSize(), m_originalSize);
}

void AdjustCamera::OnFrame() {
  if (m_camera && !controlledByOthers)
    m_camera->size = additionalOrthoSize + CameraSizeFor(ScreenSize(), m_originalSize);
}

}  // namespace Viza
