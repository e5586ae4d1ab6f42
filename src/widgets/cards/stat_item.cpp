#include "widgets/cards/stat_item.h"

namespace Viza {

REGISTER_COMPONENT(StatItem);

}  // namespace Viza
