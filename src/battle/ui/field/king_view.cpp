#include "battle/core/player.h"
#include "battle/core/towers/king_tower_base.h"
#include "battle/ui/field/king_tower_support.h"
#include "battle/ui/field/pooled_views.h"
#include "core/images/picture_names.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/motion/animator.h"

namespace Viza {

class KingView : public ViewOf<KingTowerBase> {
 public:
  void Show(const KingTowerBase& king) override {
    Object().SetLocalPosition(ToCanvasUnits(king.centre));
    cannon->SetAngle(king.CannonAngle());
    if (std::exchange(m_type, king.kingTowerType) == king.kingTowerType) return;
    picture->sprite = PictureNames::King(m_type);
    cannon->SetCannonSprite(king.player->owner);
    picture->colour = king.player->IsPlayerSelf() ? kWhite : Colour::FromBytes(0xD8, 0xCE, 0xEE);
  }
  void Play(const Cue& cue) override {
    if (cue.name == std::string_view("fireCannon")) {
      cannon->PlayFireAnimation();
    } else {
      animator->SetTrigger(cue.name);
    }
  }

 private:
  Ref<KingTowerSupport> cannon;
  Ref<SpriteRenderer> picture;
  Ref<Animator> animator;
  KingTowerType m_type{};
  COMPONENT(KingView, Component, cannon, picture, animator)
};
REGISTER_COMPONENT(KingView);

}  // namespace Viza
