#include "battle/core/monsters/monster.h"
#include "battle/ui/effects/cue_effect.h"
#include "battle/ui/field/monster_picture.h"
#include "battle/ui/field/pictures.h"
#include "engine/clock.h"
#include "engine/draw/sprite_renderer.h"
#include "engine/world.h"
#include "rules/constants/battle.h"

namespace Viza {

/// What is left of a monster: it slides on a little and fades.
class DeadMonster : public Component, public ICueEffect {
 public:
  void Play(const Cue& cue) override {
    const auto* monster = dynamic_cast<const Monster*>(cue.on);
    if (!monster) return;
    picture->sprite = MonsterPicture(monster->PoolPath()) + "_flash";
    dir = monster->currentDir;
    speed = monster->speed * Canvas::kUnitsPerWorldUnit;
    Object().scale = Vec2{1, 1} * monster->bodySize;
  }
  void OnFrame() override {
    const float time = World::Current().GetClock().FrameTime();
    speed -= speed * std::clamp(time / Constants::monsterDying, 0.0f, 1.0f);
    Object().SetLocalPosition(Object().LocalPosition() + dir * (speed * time));
  }

 private:
  Ref<SpriteRenderer> picture;
  Vec2 dir;
  float speed = 0;
  COMPONENT(DeadMonster, Component, picture)
};
REGISTER_COMPONENT(DeadMonster);

}  // namespace Viza
