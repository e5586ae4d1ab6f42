#pragma once
#include <vector>

#include "rules/towers/tower_types.h"

/// Creates random mirror decks, and lists the towers that they can contain.
namespace Viza::TowerHelper {

std::vector<VizaType> All();
std::vector<VizaType> Dealers();
std::vector<VizaType> NonDealers();

/// Whether a tower does no damage at all.
bool IsDealess(VizaType type);
std::vector<VizaType> NonDealess();

/// Five different towers, among them a dealer and at most two that do no damage.
std::vector<VizaType> GetRandomMirrorTowers();

}  // namespace Viza::TowerHelper
