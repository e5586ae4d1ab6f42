#include "battle/core/player.h"
#include "battle/core/towers/king_tower_base.h"
#include "battle/ui/field/pictures.h"
#include "core/images/picture_names.h"
#include "engine/clock.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/motion/animator.h"
#include "engine/world.h"

namespace Viza {

/// The king at the end of the road, with the cannon that follows whoever comes near.
class KingView : public ViewOf<KingTowerBase> {
 public:
  void Show(const KingTowerBase& king) override {
    Object().SetLocalPosition(Pixels(king.place));
    cannon->rotation = king.CannonAngle();
    if (std::exchange(m_type, king.kingTowerType) == king.kingTowerType) return;
    picture->sprite = PictureNames::King(m_type);
    picture->colour = king.player->IsPlayerSelf() ? kWhite : Colour::Bytes(0xD8, 0xCE, 0xEE);
  }
  void Play(const Cue& cue) override {
    if (cue.name == std::string_view("fireCannon")) {
      m_recoil = 1;
    } else {
      animator->SetTrigger(cue.name);
    }
  }
  void OnFrame() override {
    if (m_recoil <= 0) return;
    m_recoil = std::max(0.0f, m_recoil - World::Current().GetClock().FrameTime() / 0.18f);
    barrel->SetLocalPosition({0, 66 - 18 * m_recoil});
  }

 private:
  Ref<SceneObject> cannon, barrel;
  Ref<SpriteRenderer> picture;
  Ref<Animator> animator;
  KingTowerType m_type{};
  float m_recoil = 0;
  COMPONENT(KingView, Component, cannon, barrel, picture, animator)
};
REGISTER_COMPONENT(KingView);

}  // namespace Viza
