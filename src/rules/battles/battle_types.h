#pragma once
#include "engine/describe.h"

namespace Viza {

DEFINE_ENUM(GameMode, Battle, Coop, Random, Crew, Mirror, Dungeon)

/// How a battle is run. Only `Online` shares its state with other clients.
DEFINE_ENUM(GameType, Online, Dev, Tutorial, Simulation, TowerBalance)

/// The phase of a battle. The ones with a prefix belong to the tutorial and the tower-balance tool.
DEFINE_ENUM(GameState, Waiting, Starting, SelectingBoss, Wave, Boss, Ending, Tutorial_Waiting,
            Tutorial_Progress, Tutorial_Pause, TowerBalance_Waiting, TowerBalance_Progress,
            TowerBalance_Pause)

/// The two sides of a battle, as seen by this client.
DEFINE_ENUM(Owner, Player, Opponent)

DEFINE_ENUM(MonsterType, Normal, Speed, Big, Boss)

DEFINE_ENUM(BossType, None, Snake, Matrix, Hunter, GrimReaper, Beholder, Silencer, Healer, Souler, Reinforcer)

namespace Gimmick {
/// The obstacles that can block a slot of the field.
DEFINE_ENUM(Types, None, Rock, SteelBlock)
}  // namespace Gimmick

/// What an obstacle releases when it breaks.
DEFINE_ENUM(ItemTypes, Shuriken, Erase, Soul1, Soul2, Soul3, Change, ChangeWithNSEW, Summon, None)

/// The regions of the room service.
DEFINE_ENUM(PhotonRegion, ASIA, AU, CAE, CN, EU, IN, JP, RU, RUE, ZA, SA, KR, TR, US, USW)

}  // namespace Viza
