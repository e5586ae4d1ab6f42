#pragma once
#include "engine/routine.h"

namespace Viza::GachaComponent {

/// Brings the counters of the player's pulls, and the tickets, up to date. Ends when the call has.
Routine CheckGacha();

}  // namespace Viza::GachaComponent
