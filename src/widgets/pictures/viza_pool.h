#pragma once
#include <memory>
#include <vector>

#include "rules/towers/tower_types.h"

namespace Viza {

class NormalTowerBase;

/// Information about the kinds of towers, for use outside of battles. Their pictures are in UIPools, and
/// their colours in core/images/picture_colours.h.
namespace VizaPool {

/// Whether players can collect this kind. The title data may exclude some.
bool IsCollectible(VizaType type);
/// In the order of VizaType.
std::vector<VizaType> GetCollectibleTypes();

/// Creates a tower that isn't on a board, to read its values and skills. Null if the kind isn't a tower.
std::unique_ptr<NormalTowerBase> GetVizaBase(VizaType type, int classLevel);

}  // namespace VizaPool
}  // namespace Viza
