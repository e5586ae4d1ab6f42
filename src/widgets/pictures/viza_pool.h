#pragma once
#include <memory>
#include <vector>

#include "rules/towers/tower_types.h"

namespace Viza {

class NormalTowerBase;

/// What the interface knows of each kind of tower without a battle. Pictures are in UIPools, the hue of a
/// kind in core/images/colours.h.
namespace VizaPool {

/// Whether a player can collect the kind: the title data may leave some out.
bool IsCollectible(VizaType type);
/// All of them, by their numbers.
std::vector<VizaType> GetCollectibleTypes();

/// A tower that stands nowhere, to ask for its numbers and skills. Null for a kind that is no tower.
std::unique_ptr<NormalTowerBase> GetVizaBase(VizaType type, int classLevel);

}  // namespace VizaPool
}  // namespace Viza
