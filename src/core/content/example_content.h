#pragma once

namespace Viza {

/// For the previews of templates: the title data as a new server gives them, with the season that runs now.
void LoadExampleContent();

}  // namespace Viza
