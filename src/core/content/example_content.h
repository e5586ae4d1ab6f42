#pragma once

namespace Viza {

/// Loads the title data of a new server, with a season that is running now, for previews of templates.
void LoadExampleContent();

}  // namespace Viza
