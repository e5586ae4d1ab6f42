#pragma once
#include "battle/core/cue.h"

namespace Viza {

/// Hits, kills and gains are heard as they are seen, the own ones louder.
void PlaySoundOf(const Cue& cue);

}  // namespace Viza
