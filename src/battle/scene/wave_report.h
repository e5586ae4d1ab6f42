#pragma once

namespace Viza {

class Battle;

/// Tells the backend how both sides stand when a wave begins.
void OnWaveChanged(Battle& battle);

}  // namespace Viza
