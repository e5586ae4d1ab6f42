#include "rules/towers/tower_kind.h"

#include "rules/towers/viza_type.h"

#include <algorithm>

namespace Viza {

using enum VizaType;
using enum InRandomDecks;

static constexpr TowerKind kKinds[] = {
    {None, Rarity::Common, Family::None, Target::None, No},
    {Arrow, Rarity::Rare, Family::Dealer, Target::Front, Yes},
    {Blizzard, Rarity::Legend, Family::BuffDebuff, Target::Front, Yes},
    {Block, Rarity::Legend, Family::Install, Target::Front, Yes},
    {Boxer, Rarity::Legend, Family::Dealer, Target::Front, Yes},
    {Capital, Rarity::Rare, Family::Dealer, Target::Front, Yes},
    {Circuit, Rarity::Epic, Family::Dealer, Target::Front, Yes},
    {Combo, Rarity::Legend, Family::Dealer, Target::Front, Yes},
    {Cross, Rarity::Legend, Family::Dealer, Target::Front, Yes},
    {Digital, Rarity::Legend, Family::Dealer, Target::Front, Yes},
    {Disorder, Rarity::Common, Family::Dealer, Target::Random, Yes},
    {Electric, Rarity::Common, Family::Dealer, Target::Front, Yes},
    {Factory, Rarity::Rare, Family::Special, Target::None, Dealess},
    {Fire, Rarity::Common, Family::Dealer, Target::Front, Yes},
    {Flood, Rarity::Legend, Family::BuffDebuff, Target::None, Dealess},
    {Frozen, Rarity::Common, Family::BuffDebuff, Target::Front, Yes},
    {Fusion, Rarity::Epic, Family::Special, Target::Front, Yes},
    {Growth, Rarity::Legend, Family::Special, Target::Front, Yes},
    {Increment, Rarity::Legend, Family::Support, Target::Front, Yes},
    {Infect, Rarity::Common, Family::BuffDebuff, Target::Random, Yes},
    {Inferno, Rarity::Epic, Family::Dealer, Target::Front, Yes},
    {Joker, Rarity::Legend, Family::Special, Target::Front, Yes},
    {Landmine, Rarity::Legend, Family::Install, Target::Front, Yes},
    {Laser, Rarity::Epic, Family::Dealer, Target::Front, Yes},
    {Lucky, Rarity::Rare, Family::Special, Target::None, Dealess},
    {Ninja, Rarity::Legend, Family::Special, Target::Front, Yes},
    {Power, Rarity::Rare, Family::BuffDebuff, Target::None, Dealess},
    {Random, Rarity::Common, Family::Dealer, Target::Front, Yes},
    {Reactor, Rarity::Legend, Family::Dealer, Target::Front, Yes},
    {Sniper, Rarity::Epic, Family::Dealer, Target::Random, Yes},
    {SolarWind, Rarity::Legend, Family::Dealer, Target::Front, Yes},
    {Soul, Rarity::Rare, Family::Special, Target::Front, Yes},
    {Speed, Rarity::Rare, Family::BuffDebuff, Target::None, Dealess},
    {Std1, Rarity::Common, Family::Dealer, Target::None, No},
    {Std2, Rarity::Common, Family::Dealer, Target::None, No},
    {Std3, Rarity::Common, Family::Dealer, Target::None, No},
    {Std4, Rarity::Common, Family::Dealer, Target::None, No},
    {Std5, Rarity::Common, Family::Dealer, Target::None, No},
    {Steel, Rarity::Common, Family::Dealer, Target::Strongest, Yes},
    {Summoner, Rarity::Legend, Family::Support, Target::Front, Yes},
    {Switch, Rarity::Epic, Family::Support, Target::Front, Yes},
    {Tesla, Rarity::Epic, Family::Dealer, Target::Front, Yes},
    {Thermo, Rarity::Epic, Family::Dealer, Target::Front, Yes},
    {Trap, Rarity::Rare, Family::Install, Target::None, Yes},
    {Typhoon, Rarity::Epic, Family::Dealer, Target::Front, Yes},
    {Virus, Rarity::Epic, Family::BuffDebuff, Target::None, Dealess},
    {Weakener, Rarity::Rare, Family::BuffDebuff, Target::Random, Yes},
    {Web, Rarity::Common, Family::BuffDebuff, Target::Front, Yes},
    {Wind, Rarity::Common, Family::Dealer, Target::Front, Yes},
    {Medic, Rarity::Epic, Family::Support, Target::Front, Yes},
    {ComboII, Rarity::Legend, Family::Dealer, Target::Front, No},
    {Rebuilder, Rarity::Legend, Family::Special, Target::Front, No},
    {Boomerang, Rarity::Legend, Family::Dealer, Target::Ricochet, Yes},
    {Railgun, Rarity::Legend, Family::Dealer, Target::Ricochet, Yes},
    {RedCross, Rarity::Legend, Family::Dealer, Target::Front, Yes},
    {Architect, Rarity::Legend, Family::Support, Target::Front, No},
    {Solo, Rarity::Legend, Family::Dealer, Target::Front, No},
    {Magnet, Rarity::Legend, Family::Dealer, Target::Front, No},
    {UnknownCommon, Rarity::Common, Family::Dealer, Target::None, No},
    {UnknownRare, Rarity::Rare, Family::Dealer, Target::None, No},
    {UnknownEpic, Rarity::Epic, Family::Dealer, Target::None, No},
    {UnknownLegend, Rarity::Legend, Family::Dealer, Target::None, No},
    {Blender, Rarity::Legend, Family::Support, Target::Front, No},
    {ENDOFDICES, Rarity::Common, Family::None, Target::None, No},
};
static_assert(std::ranges::equal(kKinds, kValues<VizaType>, {}, &TowerKind::type,
                                 &EnumValue<VizaType>::value),
              "kKinds needs one row for each value of VizaType, in the same order");

std::span<const TowerKind> TowerKind::All() { return kKinds; }

const TowerKind& TowerKind::Of(VizaType type) {
  const auto place = static_cast<std::size_t>(type);
  return kKinds[place < std::size(kKinds) ? place : 0];
}

}  // namespace Viza
