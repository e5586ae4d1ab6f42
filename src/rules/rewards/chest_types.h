#pragma once
#include "engine/describe.h"

namespace Viza {

#define CHEST_TYPES                                                                                     \
  None, Common, Rare, Epic, Legend, Card, Gold, Diamond, Platinum, KingsDeath, KingsLegacy, KingsBirth, \
      QueensLegacy, Starter, Support, Class1, Class2, Class3, Class4, Class5, Class6, Class7, Class8,   \
      Class9, Class10, SeasonCommon, SeasonRare, SeasonEpic, SeasonLegend, SeasonKingTower, SeasonSpecial

DEFINE_ENUM(ChestType, CHEST_TYPES)

/// The same values as ChestType. `EnumTexts<ShortChestType>` returns a chest's short name, and
/// `EnumTexts<ChestType>` its normal name.
DEFINE_ENUM(ShortChestType, CHEST_TYPES)

#undef CHEST_TYPES

/// The pictures of chests.
DEFINE_ENUM(ChestBoxType, Unknown, Support, Common, Rare, Epic, Legend, Gold, Diamond, Platinum, Starter,
            Card, LKings, LLight, LDark, LQueen, Ld1b, Ld1c, Ld1g, Ld1k, Ld1p, Ld1r, Ld1y, Ld2b, Ld2c, Ld2g,
            Ld2k, Ld2p, Ld2r, Ld2y, Ld3b, Ld3c, Ld3g, Ld3k, Ld3p, Ld3r, Ld3y)

}  // namespace Viza
