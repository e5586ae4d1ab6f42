#pragma once
#include "core/scenes/base_scene.h"

namespace Viza {

DESCRIBE_ENUM(PageType, Shop, Deck, Battle, Guild, Leaderboard, Event)

}  // namespace Viza
