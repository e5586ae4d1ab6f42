#include "rules/towers/viza_helper.h"

namespace Viza {

Family VizaHelper::GetFamily(VizaType type) {
  switch (type) {
    using enum VizaType;
    case None:
    case ENDOFDICES:
      return Family::None;
    case Architect:
    case Blender:
    case Increment:
    case Medic:
    case Summoner:
    case Switch:
      return Family::Support;
    case Blizzard:
    case Flood:
    case Frozen:
    case Infect:
    case Power:
    case Speed:
    case Virus:
    case Weakener:
    case Web:
      return Family::BuffDebuff;
    case Block:
    case Landmine:
    case Trap:
      return Family::Install;
    case Factory:
    case Fusion:
    case Growth:
    case Joker:
    case Lucky:
    case Ninja:
    case Rebuilder:
    case Soul:
      return Family::Special;
    default:
      return Family::Dealer;
  }
}

}  // namespace Viza
