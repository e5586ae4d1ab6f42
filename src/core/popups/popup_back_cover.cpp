#include "core/popups/popup_back_cover.h"

#include "core/objects/engine_extensions.h"
#include "engine/clock.h"

namespace Viza {

using InterfaceExtensions::SetAlpha;
static constexpr float kFadeSeconds = 0.2f;

void PopupBackCover::OnCreated() {
  PopupComponent::OnCreated();
  // A fifth higher and lower than the screen: popups that fly in never uncover an edge.
  Object().GetRect() = {.anchorMin = {0, -0.2f}, .anchorMax = {1, 1.2f}};
  Image& image = Object().Add<Image>();
  image.colour = kBlack.WithAlpha(0);
  m_image = &image;
}

void PopupBackCover::OnStarted() { Start(FadeIn(), m_routine); }

Routine PopupBackCover::FadeIn() {
  const float from = m_image->colour.a, to = static_cast<float>(m_alpha) / 255;
  for (float t = 0; t < 1;) {
    SetAlpha(*m_image, from + t * (to - from));
    t += World::Current().GetClock().FrameTime() / kFadeSeconds;
    co_await NextFrame{};
  }
  SetAlpha(*m_image, to);
}

void PopupBackCover::Close() {
  PopupComponent::Close();
  Destroy(&Object());
}

}  // namespace Viza
