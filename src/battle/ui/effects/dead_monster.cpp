#include "battle/core/monsters/monster.h"
#include "battle/ui/effects/cue_effect.h"
#include "battle/ui/field/monster_picture.h"
#include "battle/ui/field/pooled_views.h"
#include "engine/clock.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/world.h"
#include "rules/constants/battle.h"

namespace Viza {

/// A monster that has been removed: it slides on a little and fades out. Shows the remaining hit points,
/// because not all removed monsters were killed.
class DeadMonster : public Component, public ICueEffect {
 public:
  void Play(const Cue& cue) override {
    const auto* monster = dynamic_cast<const Monster*>(cue.shownOn);
    if (!monster) return;
    picture->sprite = MonsterPictureName(monster->PoolPath()) + "_flash";
    dir = monster->Direction();
    speed = monster->speed * Canvas::kUnitsPerWorldUnit;
    Object().scale = Vec2{1, 1} * monster->imageScale;
    Object().SetLocalPosition({});  // pooled objects still have the position of their last use
    SetHP(static_cast<float>(cue.number) / static_cast<float>(std::max<std::int64_t>(1, monster->fullHP)));
  }
  void OnFrame() override {
    const float time = World::Current().GetClock().DeltaTime();
    speed -= speed * std::clamp(time / Constants::monsterDying, 0.0f, 1.0f);
    Object().SetLocalPosition(Object().LocalPosition() + dir * (speed * time));
  }

 private:
  void SetHP(float hpRate) {
    const float share = std::clamp(hpRate, 0.0f, 1.0f);
    gauge->SetActive(share > 0);
    greenSprite->Object().scale.x = share;
    greenSprite->Object().SetLocalPosition({(share - 1) * greenSprite->sprite.Size().x / 2, 0});
  }

  Ref<SpriteRenderer> picture, greenSprite;
  Ref<SceneObject> gauge;
  Vec2 dir;
  float speed = 0;
  COMPONENT(DeadMonster, Component, picture, greenSprite, gauge)
};
REGISTER_COMPONENT(DeadMonster);

}  // namespace Viza
