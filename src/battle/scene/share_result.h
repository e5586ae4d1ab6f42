#pragma once

namespace Viza {

class Battle;
class Player;

/// Posts the result to the clan chat. Call this only if the game began with an invitation there.
void PostResultToClanChat(const Battle& battle, const Player& winner);

}  // namespace Viza
