#include "core/components/disable_button.h"

namespace Viza {

REGISTER_COMPONENT(DisableButton);

}  // namespace Viza
