#include "rules/towers/viza_helper.h"

#include "rules/towers/tower_kind.h"

namespace Viza {

Family VizaHelper::GetFamily(VizaType type) { return TowerKind::Of(type).family; }

}  // namespace Viza
