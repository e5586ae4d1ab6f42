#pragma once

namespace Viza {

class Battle;

/// Reports the state of both sides to the server, if the battle is online. Called when a wave begins.
void OnWaveChanged(Battle& battle);

}  // namespace Viza
