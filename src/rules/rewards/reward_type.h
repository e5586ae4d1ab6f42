#pragma once
#include "rules/rewards/reward_types.h"

namespace Viza {

DEFINE_ENUM(RewardType, None, Coin, Diamond, Viza, Chest, Tower, KingTower, CoopTicket, MirrorTicket,
            CommonChest, RareChest, EpicChest, LegendChest, CommonKingTowerChest, Ruby, LegendaryDarkChest,
            LegendaryDragonChest, LegendaryLightChest, SpecialChest, Emoticon, CoopAdmission, DungeonHeart,
            PlatinumTicket)

}  // namespace Viza
