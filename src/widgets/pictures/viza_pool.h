#pragma once
#include <memory>
#include <vector>

#include "rules/towers/tower_types.h"

namespace Viza {

class NormalTowerBase;

/// Information about each kind of tower outside of a battle. Pictures are in UIPools, and the colours of the
/// kinds in core/images/colours.h.
namespace VizaPool {

/// Whether players can collect this kind. The title data may exclude some.
bool IsCollectible(VizaType type);
/// In the order of VizaType.
std::vector<VizaType> GetCollectibleTypes();

/// Creates a tower that isn't on a board, to read its values and skills. Null if the kind isn't a tower.
std::unique_ptr<NormalTowerBase> GetVizaBase(VizaType type, int classLevel);

}  // namespace VizaPool
}  // namespace Viza
