#pragma once

namespace Viza {

class Battle;

/// Registers handlers that start and stop the background music with the battle's phases.
void SubscribeMusicTo(Battle& battle);

}  // namespace Viza
