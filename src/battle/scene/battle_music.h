#pragma once

namespace Viza {

class Battle;

/// From now on each wave and boss of the battle brings its music.
void PlayMusicOf(Battle& battle);

}  // namespace Viza
