#pragma once

namespace Viza {

class Battle;

/// Plays the matching music for each wave and boss of the battle.
void PlayMusicOf(Battle& battle);

}  // namespace Viza
