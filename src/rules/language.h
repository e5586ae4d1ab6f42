#pragma once
#include "engine/describe.h"

namespace Viza {

/// The languages of the interface; the player's settings keep the number, the preferences the name.
/// Add new ones at the end; `src/README.md` has the steps.
DEFINE_ENUM(VimoLanguage, None, Korean, English, Simplified, Traditional, Japanese, German, French, Spanish,
            Portuguese, Russian)

}  // namespace Viza
