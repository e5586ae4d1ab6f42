#pragma once

namespace Viza {

class Battle;

/// From now on, the phases of the battle start and stop the background music.
void PlayMusicOf(Battle& battle);

}  // namespace Viza
