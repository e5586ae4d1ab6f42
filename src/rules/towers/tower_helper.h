#pragma once
#include <vector>

#include "rules/towers/tower_types.h"

/// Creates random mirror decks, and lists the towers that they can contain.
namespace Viza::TowerHelper {

std::vector<VizaType> All();
std::vector<VizaType> Dealers();
std::vector<VizaType> NonDealers();

/// Whether the tower does no damage itself, but can still be in a random deck.
bool IsDealess(VizaType type);
std::vector<VizaType> NonDealess();

/// Returns five different towers, among them a dealer and at most two for which `IsDealess` is true.
std::vector<VizaType> GetRandomMirrorTowers();

}  // namespace Viza::TowerHelper
