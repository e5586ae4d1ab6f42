#pragma once
#include <boost/container/static_vector.hpp>

#include "rules/constants/board.h"

namespace Viza {

class NormalTowerBase;
class Player;

// Functions that choose the dice at which bosses and aids (see FieldAid) aim

using VizaList = boost::container::static_vector<const NormalTowerBase*,
                                                 Constants::vizaFieldRow * Constants::vizaFieldColumn>;
using VizaPredicate = bool (*)(const NormalTowerBase&);

/// Returns the side's dice that pass the check, in slot order.
VizaList FindDice(Player& side, VizaPredicate isWanted = nullptr);
/// Returns a random die that passes the check, or null. Uses the random generator only if a die passes.
const NormalTowerBase* PickRandomDie(Player& side, VizaPredicate isWanted = nullptr);

}  // namespace Viza
