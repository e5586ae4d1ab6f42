#pragma once
#include "engine/describe.h"

namespace Viza {

/// The rewards that the advertisement store can give for watching advertisements.
DEFINE_ENUM(AdProductTypes, Coin, Diamond, Ruby, DungeonHeart, CoopAdmission, MirrorTicket, QuorinTicket)

}  // namespace Viza
