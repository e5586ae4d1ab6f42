#include "battle/core/monsters/find_dice.h"

#include "battle/core/battle.h"
#include "rules/random_number_gen.h"

namespace Viza {

VizaList FindDice(Player& side, VizaPredicate isWanted) {
  VizaList found;
  for (const VizaField::Slot& slot : side.VizaField.VizaSlots())
    if (slot.viza && (!isWanted || isWanted(*slot.viza))) found.push_back(slot.viza);
  return found;
}

const NormalTowerBase* PickRandomDie(Player& side, VizaPredicate isWanted) {
  const VizaList found = FindDice(side, isWanted);
  if (found.empty()) return nullptr;
  return found[static_cast<std::size_t>(RandomNumberGen::Next(static_cast<int>(found.size())))];
}

}  // namespace Viza
