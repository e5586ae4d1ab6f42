#include "battle/ui/ending/ending_sequence_king_tower.h"

#include "core/images/picture_names.h"

namespace Viza {

REGISTER_COMPONENT(EndingSequenceKingTower);

static Colour BulletColour(KingTowerType king) {
  switch (king) {
    case KingTowerType::Frozen:
      return Colour::FromText("#3FB8FF");
    case KingTowerType::Soul:
      return Colour::FromText("#A768FF");
    default:
      return Colour::FromText("#FFC02E");
  }
}

void EndingSequenceKingTower::Setup(KingTowerType king) {
  if (king == KingTowerType::None) return;
  body->sprite = PictureNames::King(king) + "_hero";
  bulletImage->colour = BulletColour(king);
}

}  // namespace Viza
