#pragma once

namespace Viza {

class Battle;

/// Reports the state of both sides to the backend when a wave begins.
void OnWaveChanged(Battle& battle);

}  // namespace Viza
