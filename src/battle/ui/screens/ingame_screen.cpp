#include "battle/ui/screens/ingame_screen.h"

#include <algorithm>

#include "battle/ui/field/monster_picture.h"
#include "engine/clock.h"

namespace Viza {

IngameScreen::BossSprite::BossSprite(BossType bossType) {
  sprite = BossImage(bossType);
  if (sprite) backSprite = sprite.Name() + "_back";
}

void IngameScreen::BossSprite::Show(Image& bossImage, Image& bossBack) const {
  bossImage.sprite = sprite;
  bossBack.sprite = backSprite;
  for (Image* image : {&bossImage, &bossBack}) image->SetEnabled(bool{sprite});
}

void IngameScreen::OnEnabled() {
  closing = false;
  Setup();
  m_group = Object().Get<CanvasGroup>();
  m_group->alpha = 1;
  m_group->interactable = m_group->blocksTouches = true;
}

void IngameScreen::Close() {
  if (closing) return;
  closing = true;
  StartRoutine(FadeOut());
}

Routine IngameScreen::FadeOut() {
  constexpr float kSpeed = 4.5f, kMinAlphaForTouches = 0.6f, kMinVisibleAlpha = 0.001f;
  while (true) {
    co_await EndOfFrame{};
    m_group->alpha -= m_group->alpha * std::min(1.0f, World::Current().GetClock().DeltaTime() * kSpeed);
    if (m_group->alpha < kMinAlphaForTouches) m_group->interactable = m_group->blocksTouches = false;
    if (m_group->alpha > kMinVisibleAlpha) continue;
    Object().SetActive(false);
    co_return;
  }
}

}  // namespace Viza
