#include "rules/towers/tower_helper.h"

#include <algorithm>
#include <array>

#include "rules/random_number_gen.h"

namespace Viza {

namespace {

using enum VizaType;

constexpr std::array dealers{Arrow,    Boomerang, Boxer,     Capital, Circuit, Combo,   Cross,   Digital,
                             Disorder, Electric,  Fire,      Inferno, Laser,   Railgun, Random,  Reactor,
                             RedCross, Sniper,    SolarWind, Steel,   Tesla,   Thermo,  Typhoon, Wind};
constexpr std::array nonDealers{Blizzard, Block,    Factory,  Flood, Frozen, Fusion,   Growth, Increment,
                                Infect,   Joker,    Landmine, Lucky, Medic,  Ninja,    Power,  Soul,
                                Speed,    Summoner, Switch,   Trap,  Virus,  Weakener, Web};
constexpr std::array dealess{Factory, Flood, Lucky, Power, Speed, Virus};

}  // namespace

std::vector<VizaType> TowerHelper::Dealers() { return {dealers.begin(), dealers.end()}; }
std::vector<VizaType> TowerHelper::NonDealers() { return {nonDealers.begin(), nonDealers.end()}; }

std::vector<VizaType> TowerHelper::All() {
  std::vector<VizaType> all = Dealers();
  all.insert(all.end(), nonDealers.begin(), nonDealers.end());
  return all;
}

bool TowerHelper::IsDealess(VizaType type) { return std::ranges::count(dealess, type) > 0; }

std::vector<VizaType> TowerHelper::NonDealess() {
  std::vector<VizaType> towers = All();
  std::erase_if(towers, IsDealess);
  return towers;
}

std::vector<VizaType> TowerHelper::GetRandomMirrorTowers() {
  constexpr int kMaxDealess = 2;
  std::vector<VizaType> towers{RandomNumberGen::Pick(Dealers())};
  while (towers.size() < Constants::handVizaCount) {
    const bool isFull = std::ranges::count_if(towers, IsDealess) >= kMaxDealess;
    std::vector<VizaType> candidates = isFull ? NonDealess() : All();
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
