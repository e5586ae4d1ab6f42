#include "core/popups/popup_back_cover.h"

#include "core/objects/engine_extensions.h"
#include "engine/clock.h"
#include "engine/ui/text_field.h"
#include "engine/world_ref.h"

namespace Viza {

using InterfaceExtensions::SetAlpha;
static constexpr float kFadeSeconds = 0.2f;

static WorldRef<PopupBackCover> s_fadingOutCover;

void PopupBackCover::OnCreated() {
  PopupComponent::OnCreated();
  Object().GetOrAddRect() = {.anchorMin = {0, -0.2f}, .anchorMax = {1, 1.2f}};
  Image& image = Object().Add<Image>();
  image.colour = kBlack.WithAlpha(0);
  m_image = &image;
  if (!s_fadingOutCover) return;
  SetAlpha(image, s_fadingOutCover->m_image->colour.a);
  Destroy(&s_fadingOutCover->Object());
  s_fadingOutCover = nullptr;
}

void PopupBackCover::OnStarted() {
  if (IsOpen()) StartRoutine(FadeIn(), m_routine);
}

Routine PopupBackCover::FadeIn() {
  if (fadeInDelaySeconds > 0) co_await Seconds{fadeInDelaySeconds};
  const float from = m_image->colour.a, to = static_cast<float>(m_alpha) / 255;
  for (float t = 0; t < 1;) {
    SetAlpha(*m_image, from + t * (to - from));
    t += World::Current().GetClock().DeltaTime() / kFadeSeconds;
    co_await NextFrame{};
  }
  SetAlpha(*m_image, to);
}

/// While the player types, a touch only ends the typing and doesn't close the popup.
void PopupBackCover::OnTouchDown(PointerEvent& event) {
  TextField::EditedField() ? Selection::Set(nullptr) : PopupComponent::OnTouchDown(event);
}

/// Fades slowly at first: a popup that follows usually opens within a few frames, and its cover continues
/// from the same darkness.
Routine PopupBackCover::FadeOut() {
  const float from = m_image->colour.a;
  for (float t = 0; t < 1;) {
    SetAlpha(*m_image, from * (1 - t * t));
    co_await NextFrame{};
    t += World::Current().GetClock().DeltaTime() / kFadeSeconds;
  }
  Destroy(&Object());
}

void PopupBackCover::Close() {
  PopupComponent::Close();
  m_image->takesTouches = false;
  s_fadingOutCover = this;
  StartRoutine(FadeOut(), m_routine);
}

}  // namespace Viza
