#include "rules/towers/tower_helper.h"

#include <algorithm>

#include "rules/constants/board.h"
#include "rules/random_number_gen.h"
#include "rules/towers/tower_kind.h"
#include "rules/towers/viza_type.h"

namespace Viza {

/// Returns the towers that random decks can contain: either the dealers or the others. They are sorted by
/// name, because the results of random picks depend on their order.
static std::vector<VizaType> GetTowersAllowedInRandomDecks(bool areDealers) {
  std::vector<VizaType> towers;
  for (const TowerKind& kind : TowerKind::All())
    if (kind.inRandomDecks != InRandomDecks::No && (kind.family == Family::Dealer) == areDealers)
      towers.push_back(kind.type);
  std::ranges::sort(towers, {}, NameOf<VizaType>);
  return towers;
}

std::vector<VizaType> TowerHelper::Dealers() { return GetTowersAllowedInRandomDecks(true); }
std::vector<VizaType> TowerHelper::NonDealers() { return GetTowersAllowedInRandomDecks(false); }

std::vector<VizaType> TowerHelper::All() {
  std::vector<VizaType> all = Dealers();
  const std::vector<VizaType> others = NonDealers();
  all.insert(all.end(), others.begin(), others.end());
  return all;
}

bool TowerHelper::IsDealess(VizaType type) {
  return TowerKind::Of(type).inRandomDecks == InRandomDecks::Dealess;
}

std::vector<VizaType> TowerHelper::NonDealess() {
  std::vector<VizaType> towers = All();
  std::erase_if(towers, IsDealess);
  return towers;
}

std::vector<VizaType> TowerHelper::GetRandomMirrorTowers() {
  constexpr int kMaxDealess = 2;
  std::vector<VizaType> towers{RandomNumberGen::Pick(Dealers())};
  while (towers.size() < Constants::handVizaCount) {
    const bool hasMaxDealess = std::ranges::count_if(towers, IsDealess) >= kMaxDealess;
    std::vector<VizaType> candidates = hasMaxDealess ? NonDealess() : All();
    std::erase_if(candidates, [&](VizaType type) { return std::ranges::count(towers, type) > 0; });
    towers.push_back(RandomNumberGen::Pick(candidates));
  }

  std::vector<std::pair<int, VizaType>> keyed;
  for (const VizaType type : towers) keyed.emplace_back(RandomNumberGen::Next(1000), type);
  std::ranges::stable_sort(keyed, {}, &std::pair<int, VizaType>::first);
  std::ranges::transform(keyed, towers.begin(), &std::pair<int, VizaType>::second);
  return towers;
}

}  // namespace Viza
