#pragma once
#include "engine/describe.h"

namespace Viza {

/// The languages of the interface. Accounts store a language's number, and the device's preferences store its
/// name. Add new languages at the end; `src/README.md` lists the steps.
DEFINE_ENUM(VimoLanguage, None, Korean, English, Simplified, Traditional, Japanese, German, French, Spanish,
            Portuguese, Russian)

}  // namespace Viza
