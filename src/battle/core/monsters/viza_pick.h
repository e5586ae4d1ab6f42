#pragma once
#include <boost/container/static_vector.hpp>

#include "rules/constants/board.h"

namespace Viza {

class NormalTowerBase;
class Player;

// What flies to a die finds it here.

using VizaList = boost::container::static_vector<const NormalTowerBase*,
                                                 Constants::vizaFieldRow * Constants::vizaFieldColumn>;
using VizaCheck = bool (*)(const NormalTowerBase&);

/// The dice of a side that pass the check, slot by slot.
VizaList FindDice(Player& side, VizaCheck isWanted = nullptr);
/// One of them by chance; without any there is no draw.
const NormalTowerBase* PickViza(Player& side, VizaCheck isWanted = nullptr);

}  // namespace Viza
