#pragma once
#include "engine/describe.h"

namespace Viza {

/// What the advertisement store gives for watching.
DEFINE_ENUM(AdProductTypes, Coin, Diamond, Ruby, DungeonHeart, CoopAdmission, MirrorTicket, QuorinTicket)

}  // namespace Viza
