#include "battle/ui/field/boss_hit_flash.h"

namespace Viza {

REGISTER_COMPONENT(BossHitFlash);

void BossHitFlash::Hit() {
  if (HitState < 1 || HitState > 4) HitState = 1;
}
void BossHitFlash::SetNormal() {
  HitState = 0;
  flash->SetEnabled(false);
}

void BossHitFlash::PlayHitEffect() {
  static constexpr std::array kColours{
      Colour::FromBytes(0xFF, 0x20, 0x20, 0xB0), Colour::FromBytes(0, 0, 0, 0x90),
      Colour::FromBytes(0xFF, 0xFF, 0xFF, 0xB0), Colour::FromBytes(0xFF, 0xFF, 0xFF, 0x50)};
  if (HitState < 1) return;
  if (HitState > std::ssize(kColours)) return SetNormal();
  flash->SetEnabled(true);
  flash->colour = kColours[static_cast<std::size_t>(HitState++ - 1)];
}

}  // namespace Viza
