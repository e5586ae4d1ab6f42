#pragma once

namespace Viza {

class Battle;

/// Makes each phase of the battle start and stop its music.
void PlayMusicOf(Battle& battle);

}  // namespace Viza
