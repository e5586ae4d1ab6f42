#pragma once
#include "battle/core/cue.h"

namespace Viza {

/// Plays the sound that belongs to a cue, if it has one. Sounds of monsters on the other player's side are
/// quieter.
void PlayEffectSound(const Cue& cue);

}  // namespace Viza
