#pragma once
#include "battle/core/cue.h"

namespace Viza {

/// Plays the sound of a visible hit, kill or gain. Hits and kills on the opponent's side are quieter.
void PlaySoundOf(const Cue& cue);

}  // namespace Viza
